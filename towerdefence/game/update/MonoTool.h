#pragma once
// The folders of the tower defence's files, and its calls to the phone. Folders end with "/".

#include <string>

#include "engine/time/DateTime.h"

namespace TD {

namespace MonoTool {

constexpr const char* AssetbundleSuffix = ".jpg";
// Patch servers put it into the names of files that can wait. The folder of that name keeps the list of those that
// came.
constexpr const char* BackDownloadFlag = "codeconfig/orv_www_orv";
constexpr const char* BackDownloadFileName = "downloadfilelist.json";
inline bool CanWait(const std::string& fileName) { return fileName.find(BackDownloadFlag) != fileName.npos; }

std::string GetRuntimePlatformName();
std::string GetDataPath();        // what ships with the program
std::string GetPersistentPath();  // what was copied or downloaded
std::string Join(const std::string& folder, const std::string& name);

// Nobody needs these four yet.
int64_t GetTimeStamp();                   // seconds
DateTime StampToDateTime(int64_t ticks);  // of 100 ns; a local time
int64_t DateTimeToStamp(DateTime local);  // milliseconds
bool IsSameDay(int64_t lastStamp);        // seconds

}  // namespace MonoTool

namespace CallPlatform {
std::string callFunc(const std::string& methodName, const std::string& strData = "");  // empty: no answer
}

namespace HotFixManager_SystemDll {
// The game's logic is compiled in. A library in its place would need a release's signature, and this client has no key
// to check one with: so the answer is always false, with the reason in the log.
bool Load(const std::string& dllName);
}  // namespace HotFixManager_SystemDll

}  // namespace TD
