#pragma once
// Diagnostic lines in files, one for each category, in a folder of this run. If a file can't be written, only its lines
// are lost. The folders of earlier runs stay: nobody deletes them.

#include <cstdio>
#include <map>
#include <memory>

#include "engine/core/Enum.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"

// Most of these have no writer at present. They are only names of files: nothing depends on their order.
NAMED_ENUM(LoggerCategory, ResLoad, UILoad, ResDecrypt, SFSDataRecieve, SFSDataSend, SFSDataRecieveTime,
           WorldMapTileData, AssetBundleRef, AssetBundleLifeCycleCallingStack, AssetBundleUnload, TestingWorldMapData,
           CriticalEvent, SceneSwitching, SFSClient, NetTiming, DownloadLogSucceed, DownloadLogFailed,
           DownloadLogFatalError, DownloadServiceDump, SystemsDump)

class FileStreamLogger {
public:
    static FileStreamLogger& Instance();
    explicit FileStreamLogger(std::string folder = "");  // of its own, as "/Mesh"

    static std::string QNLoggerRootDir();
    std::string LogRootDir() const;  // of this run
    std::string EnsureGetLoggerCategoryRoot(const std::string& category) const;

    // A category is either one file or a folder of sub-files.
    void LogLine(LoggerCategory category, std::string_view line);
    void LogLine(LoggerCategory category, const std::string& subFileName, std::string_view line);
    void LogLine(const std::string& categoryName, std::string_view line);
    void Log(LoggerCategory category, std::string_view content);  // without a line break
    template <class... Args>
    void LogFormat(LoggerCategory category, std::string_view format, const Args&... args) {
        LogLine(category, Format(format, args...));
    }
    void Reset();  // the next line begins a new folder

private:
    using File = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;
    void Write(const std::string& path, std::string_view text);

    std::string mFolder;
    DateTime mStartTime;
    std::map<std::string, File> mFiles;  // by path in the run's folder; none for one that can't be written
};
