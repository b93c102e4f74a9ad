import { type CleanTaskItem, getCleanListApi } from '@/api/clean';
import { listOf } from '@/components/page/answers';
import { lookTwice } from '@/lib/look-twice';
import { wordsOf } from '@/lib/values';

/** Those of a robot. Whatever the size of the page, the server sends all. */
export async function tasksOf(id: string): Promise<CleanTaskItem[]> {
  const tasks = await listOf(getCleanListApi({ id, page: 1, pageSize: 2, type: 0 }));
  return tasks.map((task) => ({ ...task, id: wordsOf(task.id), name: wordsOf(task.name) }));
}

/** As it is stored by now; nothing once somebody has deleted it. */
export const findTask = (robotId: string, id: string) =>
  lookTwice(async () => (await tasksOf(robotId)).find((task) => task.id === id));
