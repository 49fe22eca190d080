/*
 * Holds the texts of the current language by key. Load reads the key list, then the fallback
 * language, then lays the chosen language over it from a shipped file, a downloaded one or a new
 * download. Each text file is matched to the keys by line number, so the keys must be read first.
 * LocalizationServiceSpec picks the language and finds the digest that names its published file,
 * both on the server and on the device.
 */
#include "app/localization/LocalizationService.h"

#include <algorithm>

#include "app/platform/PublishHelper.h"
#include "app/platform/SystemLanguageExtension.h"
#include "assets/download/DownloadService.h"
#include "assets/resources/ResourceLoader.h"
#include "assets/resources/SpecialDirectories.h"
#include "assets/resources/TextFileReader.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/text/TextContentFixer.h"
#include "net/MainCdnUrlRoot.h"

namespace {

Slot<Ref<LocalizationService>> localization;

constexpr const char *fallbackLanguage = "en", *downloadFolder = "lang";

std::string TextFile(const std::string& language) {
    return std::string(LocalSpecialDirectorySpec::LangFolder) + "text_" + language + ".lang";
}

// One "es 9e107d9d372bb6826bd81d3542a419d6" a line, written when a language is published.
std::string PublishedLanguages() {
    const std::string list = std::string(LocalSpecialDirectorySpec::LangFolder) + "langmd5.txt";
    // Without the list no language has a digest, so none can be downloaded.
    if (!ResourceLoader::IsInternalResourceExist(list)) return "";
    return ResourceLoader::OpenInternalResourceStream(list)->ReadToEnd();
}

}  // namespace

LocalizationService& LocalizationService::Instance() {
    if (localization.Get() == nullptr) localization.Get() = Make<LocalizationService>();
    return **localization;
}

// The device's language comes with the first load: the device's answers may depend on this service.
LocalizationService::LocalizationService() : mLanguage(fallbackLanguage) {}

// A missing key gives an empty string without a log entry; callers such as Lang::GetString decide
// whether to report it.
std::string LocalizationService::GetStringByKey(std::string_view key) const {
    if (key.empty()) Log::Error("Localization key is NULL or empty!");
    auto found = mTexts.find(key);
    return found == mTexts.end() ? "" : found->second;
}

void LocalizationService::SetText(const std::string& key, std::string text) { mTexts[key] = std::move(text); }

void LocalizationService::UpdateCurrentLanguage() {
    mLanguage = LocalizationServiceSpec::GetDefaultLanguageAbbr();
    TextContentFixer::EnableFixer(TextContentFixer::EnumFixers::Arabic, IsArabic());
}

// Starts from nothing and uses mLanguage as it stands, so a change of language needs
// UpdateCurrentLanguage first.
void LocalizationService::Load() {
    mDownloadRequest.Dispose();
    // An earlier download may still have been awaited; left set, the flag would keep
    // GetAssemblyResult waiting for it.
    mIsLoadingLanguage = false;
    mKeys.clear();
    mTexts.clear();
    TextFileReader reader(std::string(LocalSpecialDirectorySpec::LangFolder) + "indexer.lang",
                          EnumAssetBundleLocation::Local);
    reader.OnReadLine = [this](const std::string& key) { mKeys.push_back(key); };
    if (!reader.Load()) Log::Error("Cannot open file:{0}", reader.Path);

    // Read first, so that a key the chosen language leaves blank keeps its fallback text, and
    // there is something to show while a download runs or after it fails.
    LoadLines(TextFile(fallbackLanguage), /*isDownloaded=*/false);
    if (IsEnglish()) return;
    if (LocalizationServiceSpec::IsAtLocal(mLanguage)) {
        LoadLines(TextFile(mLanguage), /*isDownloaded=*/false);
        return;
    }
    const std::string path = LocalizationServiceSpec::GetDownloadedFilePath(mLanguage);
    if (path.empty())
        Log::Error("langmd5.txt names no file for {0}", mLanguage);
    else if (DownloadService::IsDownloaded(path))
        LoadLines(path, /*isDownloaded=*/true);
    else
        Download();
}

void LocalizationService::LoadLines(const std::string& path, bool isDownloaded) {
    TextFileReader reader(path, isDownloaded ? EnumAssetBundleLocation::Remote : EnumAssetBundleLocation::Local);
    size_t line = 0;
    reader.OnReadLine = [&](const std::string& text) {
        // With the keys a, b, c and the lines "uno", "", "tres", a and c are replaced and b keeps
        // the text it had. Lines beyond the last key are ignored.
        if (line < mKeys.size() && !text.empty() && !mKeys[line].empty()) mTexts[mKeys[line]] = text;
        // Skipped lines count too, or all later texts would move to the wrong keys.
        ++line;
    };
    // Stored settings hold the digest of a language's texts under its name.
    if (isDownloaded) {
        UserDefaultSecured::SetStringForKey(mLanguage, LocalizationServiceSpec::GetMd5(mLanguage));
        UserDefaultSecured::Flush();
    }
    if (!reader.Load()) Log::Error("Cannot open file:{0}", path);
}

void LocalizationService::Download() {
    const MainCdnUrlRoot contentServers(/*isAsserts=*/true, "{0}/" + PublishedPath(""));
    const std::string digest = LocalizationServiceSpec::GetMd5(mLanguage);
    // The digest is the file's name, so changed texts get a new name and an older download is not
    // taken for them.
    const std::string file = std::string(downloadFolder) + "/" + digest;
    auto job = Make<DownloadJobDescriptor>(contentServers.Url() + file, contentServers.OrigionUrl() + file,
                                           LocalizationServiceSpec::GetDownloadedFilePath(mLanguage));
    job->ResultChecker.EnableMd5Check(digest);
    DownloadService::ForgetFailure(job->LocalPath);  // each login tries again
    // Set before the request is sent: if a handler ran during the call, setting it afterwards
    // would undo the handler's reset.
    mIsLoadingLanguage = true;
    mDownloadRequest = DownloadService::SendDownloadRequest(job, EnumGroupPriority::Blocked,
                                                            {this, &LocalizationService::OnDownloaded},
                                                            {this, &LocalizationService::OnDownloadFailed});
}

void LocalizationService::OnDownloaded(DownloadJob job) {
    mIsLoadingLanguage = false;
    // Goes on top of the fallback texts that Load has already read.
    LoadLines(job->LocalPath, /*isDownloaded=*/true);
}

void LocalizationService::OnDownloadFailed(DownloadJob job) {
    // Ends the wait in GetAssemblyResult; the fallback texts stay in use.
    mIsLoadingLanguage = false;
    Log::Error("The download failed: {0}", job->LocalPath);
}

// Waits frame by frame while a language is being downloaded. It also ends when the download
// service is no longer running, since the flag might then never be cleared.
Routine LocalizationService::GetAssemblyResult() {
    while (mIsLoadingLanguage && DownloadService::State().IsRunning()) co_await Wait::Frame();
}

bool LocalizationServiceSpec::IsAtLocal(std::string_view language) {
    return std::ranges::find(ShippedLanguages, language) != std::end(ShippedLanguages);
}

std::string LocalizationServiceSpec::GetDefaultLanguageAbbr() {
    // The Chinese builds have a fixed language, so neither the saved choice nor the device's
    // language counts there.
    if (PublishHelper::IsKEL_IOS_CN() || PublishHelper::IsKEL_Android_CN()) return "zh_CN";
    const std::string chosen = UserDefaultSecured::GetStringForKey(SAVED_LANGUAGE_ABBR);
    // A saved language that is not supported gives way to the device's.
    return SystemLanguageExtension::IsSupported(chosen) ? chosen
                                                        : SystemLanguageExtension::GetAbbrForCurrentSystemLanguage();
}

std::string LocalizationServiceSpec::GetMd5(const std::string& language) {
    const std::string text = PublishedLanguages();
    // The space makes the whole code match: "zh" does not find a line that begins with "zh_CN".
    // For "es 9e10..." the cut after two characters leaves " 9e10...", and Trim removes the space.
    for (std::string_view line : Lines(text))
        if (line.starts_with(language + " ")) return std::string(Trim(line.substr(language.size())));
    return "";
}

std::string LocalizationServiceSpec::GetDownloadedFilePath(const std::string& language) {
    const std::string digest = GetMd5(language);
    // An unpublished language gives an empty path instead of the bare folder, and Load tests for
    // that.
    return digest.empty() ? "" : GetDownloadFolder() + digest;
}

std::string LocalizationServiceSpec::GetDownloadFolder() {
    return LocalSpecialDirectorySpec::RemoteDownloadedDataFileFolder(downloadFolder);
}

bool LocalizationServiceSpec::IsPublishedFile(std::string_view digest) {
    const std::string text = PublishedLanguages();
    // Compares what follows the first space. In a line without one, find returns npos, which min
    // limits to the line's length; substr would throw on a start beyond the end.
    for (std::string_view line : Lines(text))
        if (Trim(line.substr(std::min(line.find(' '), line.size()))) == digest) return true;
    return false;
}
