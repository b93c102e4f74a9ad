// Android's build asks the root project for settings by their names. A name without quotes stands for its own
// value, which is none there: the build ends, or goes on with what the library was once made for.
import { filesIn, linkedFolders } from '../phone/native-names.mjs';

const { expo, others } = await linkedFolders('android');
const faults = [...expo, ...others].flatMap((folder) =>
  filesIn(folder, /\.gradle(\.kts)?$/).flatMap((text) =>
    [...text.matchAll(/(?<!\b(?:def|fun) )\b(?:safeExtGet|getExtOr\w*)\(\s*[a-z]\w*/g)].map(
      ([call]) => `${folder}: ${call}… lacks quotes`,
    ),
  ),
);
console.log(faults.join('\n'));
process.exitCode = faults.length > 0 ? 1 : 0;
