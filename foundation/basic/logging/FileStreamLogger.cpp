/*
 * Each logging method builds a path relative to this run's folder and passes it to Write, which
 * opens the file on first use, keeps it open in mFiles and flushes after every text. The folder's
 * name comes from mStartTime, set on construction and by Reset. Folders are made only when they
 * are needed.
 */
#include "foundation/basic/logging/FileStreamLogger.h"

#include <filesystem>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/io/Files.h"

namespace {
Slot<FileStreamLogger> instance;
}

FileStreamLogger& FileStreamLogger::Instance() { return *instance; }
FileStreamLogger::FileStreamLogger(std::string folder) : mFolder(std::move(folder)), mStartTime(DateTime::LocalNow()) {}

std::string FileStreamLogger::QNLoggerRootDir() { return Files::DataFolder() + "/QNLogger"; }
std::string FileStreamLogger::LogRootDir() const {
    // mFolder brings its own slash: "/Mesh" gives "/QNLogger/Mesh/20240305_14_07_09" below the
    // data folder.
    return QNLoggerRootDir() + mFolder + "/" + mStartTime.Text("yyyyMMdd_HH_mm_ss");
}

std::string FileStreamLogger::EnsureGetLoggerCategoryRoot(const std::string& category) const {
    const std::string folder = LogRootDir() + "/" + Files::SafeName(category);
    std::error_code ignored;  // whoever writes there says what failed
    std::filesystem::create_directories(folder, ignored);
    return folder;
}

void FileStreamLogger::LogLine(LoggerCategory category, std::string_view line) { LogLine(EnumText(category), line); }
void FileStreamLogger::LogLine(const std::string& categoryName, std::string_view line) {
    Write(Files::SafeName(categoryName), std::string(line) + "\n");
}
void FileStreamLogger::LogLine(LoggerCategory category, const std::string& subFileName, std::string_view line) {
    // Only the sub-file's name is cleaned; the slash before it has to stay, as it makes the
    // category a folder.
    Write(EnumText(category) + "/" + Files::SafeName(subFileName), std::string(line) + "\n");
}
void FileStreamLogger::Log(LoggerCategory category, std::string_view content) { Write(EnumText(category), content); }

void FileStreamLogger::Reset() {
    // Closes the files. The keys don't contain the run's folder, so entries left here would keep
    // sending lines to the old one.
    mFiles.clear();
    mStartTime = DateTime::LocalNow();
}

void FileStreamLogger::Write(const std::string& path, std::string_view text) {
    auto found = mFiles.find(path);
    // A file that couldn't be opened has an entry too, with a null pointer. So it is tried and
    // reported once, and its later lines end quietly at the check below until Reset.
    if (found == mFiles.end()) {
        const std::filesystem::path whole = LogRootDir() + "/" + path;
        std::error_code ignored;
        std::filesystem::create_directories(whole.parent_path(), ignored);
        // "e": programs that the game starts don't hold it open.
        found = mFiles.emplace(path, File(std::fopen(whole.c_str(), "we"), std::fclose)).first;
        if (!found->second) ::Log::Error("{0} can't be written; its lines are dropped", whole.string());
    }
    std::FILE* file = found->second.get();
    if (!file) return;
    // Flushed each time, so the lines can be read while the file is open and aren't lost in a
    // buffer when the game crashes.
    if (std::fwrite(text.data(), 1, text.size(), file) == text.size() && std::fflush(file) == 0) return;
    ::Log::Error("{0} can't be written any more; its lines are dropped", path);
    // Closes the file but keeps the entry, so it isn't opened again, which would empty it.
    found->second.reset();
}
