package com.example.publicdownload

import android.content.ContentValues
import android.content.Context
import android.media.MediaScannerConnection
import android.net.Uri
import android.os.Build
import android.os.Environment
import android.provider.MediaStore
import androidx.annotation.RequiresApi
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import java.io.IOException
import java.io.OutputStream

/** Copies a file into the phone's folder for downloads, where file managers show it. */
class PublicDownloadModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  override fun definition() = ModuleDefinition {
    Name("PublicDownload")

    AsyncFunction("saveFileToDownload") { sourceUri: String, fileName: String, mimeType: String?, subDir: String ->
      val source = Uri.parse(sourceUri)
      if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.Q) {
        saveToMediaStore(source, fileName, mimeType, subDir)
      } else {
        saveToFolder(source, fileName, mimeType, subDir)
      }
    }
  }

  /** Other apps see the file once it is whole. */
  @RequiresApi(Build.VERSION_CODES.Q)
  private fun saveToMediaStore(source: Uri, fileName: String, mimeType: String?, subDir: String): String {
    val resolver = context.contentResolver
    val entry = ContentValues().apply {
      put(MediaStore.MediaColumns.DISPLAY_NAME, fileName)
      put(MediaStore.MediaColumns.RELATIVE_PATH, "${Environment.DIRECTORY_DOWNLOADS}/$subDir")
      put(MediaStore.MediaColumns.IS_PENDING, 1)
      if (mimeType != null) put(MediaStore.MediaColumns.MIME_TYPE, mimeType)
    }
    val target = resolver.insert(MediaStore.Downloads.EXTERNAL_CONTENT_URI, entry)
      ?: throw IOException("No entry for $fileName")
    try {
      copy(source, resolver.openOutputStream(target))
      val whole = ContentValues().apply { put(MediaStore.MediaColumns.IS_PENDING, 0) }
      resolver.update(target, whole, null, null)
    } catch (error: Exception) {
      resolver.delete(target, null, null)
      throw error
    }
    return target.toString()
  }

  @Suppress("DEPRECATION") // its replacement begins where the other way does
  private fun saveToFolder(source: Uri, fileName: String, mimeType: String?, subDir: String): String {
    val downloads = Environment.getExternalStoragePublicDirectory(Environment.DIRECTORY_DOWNLOADS)
    val folder = File(downloads, subDir)
    folder.mkdirs()
    val target = File(folder, fileName)
    try {
      copy(source, target.outputStream())
    } catch (error: Exception) {
      target.delete()
      throw error
    }
    MediaScannerConnection.scanFile(context, arrayOf(target.path), arrayOf(mimeType), null)
    return Uri.fromFile(target).toString()
  }

  private fun copy(source: Uri, target: OutputStream?) {
    (target ?: throw IOException("The copy can't be written")).use { output ->
      val input = context.contentResolver.openInputStream(source) ?: throw IOException("No file at $source")
      input.use { it.copyTo(output) }
    }
  }
}
