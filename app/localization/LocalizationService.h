#pragma once
// The localized texts by key, in the player's language. Texts without a translation are shown in English. Languages
// that don't ship with the client are downloaded.

#include <string>
#include <unordered_map>
#include <vector>

#include "assets/download/DownloadJob.h"
#include "engine/core/Disposable.h"
#include "engine/time/Routine.h"

class LocalizationService : public Counted {
public:
    static LocalizationService& Instance();
    LocalizationService();

    std::string GetStringByKey(std::string_view key) const;  // empty when there is none
    void SetText(const std::string& key, std::string text);
    bool IsLoaded() const { return !mTexts.empty(); }

    const std::string& CurrentLanguageAbbr() const { return mLanguage; }
    void SetCurrentLanguageAbbr(std::string abbr) { mLanguage = std::move(abbr); }
    void UpdateCurrentLanguage();  // the player's choice, or the device's language
    void Load();
    // Ends when all downloads have ended or can't succeed: with a full disk the player starts in English.
    Routine GetAssemblyResult();

    bool IsEnglish() const { return mLanguage == "en"; }
    bool IsRussian() const { return mLanguage == "ru"; }
    bool IsChinese() const { return IsSimpleChinese() || IsTraditionalChinese(); }
    bool IsSimpleChinese() const { return mLanguage == "zh_CN"; }
    bool IsTraditionalChinese() const { return mLanguage == "zh_TW"; }
    bool IsArabic() const { return mLanguage == "ar"; }
    bool IsDeutsch() const { return mLanguage == "de"; }
    bool IsJapanese() const { return mLanguage == "ja"; }
    bool IsFrench() const { return mLanguage == "fr"; }

private:
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };

    void LoadLines(const std::string& path, bool isDownloaded);
    void Download();
    void OnDownloaded(DownloadJob job);
    void OnDownloadFailed(DownloadJob job);

    std::vector<std::string> mKeys;  // of the lines of every text file
    std::unordered_map<std::string, std::string, Hash, std::equal_to<>> mTexts;
    std::string mLanguage;
    Disposable mDownloadRequest;
    bool mIsLoadingLanguage = false;
};

namespace LocalizationServiceSpec {

constexpr const char* SAVED_LANGUAGE_ABBR = "preferred-language";

constexpr std::string_view ShippedLanguages[] = {"zh_CN", "en", "ru", "ja", "zh_TW", "de", "fr", "ko"};
bool IsAtLocal(std::string_view language);  // it ships with the client
std::string GetDefaultLanguageAbbr();
// The digest of a language's text file on the content servers; empty when there is none.
std::string GetMd5(const std::string& language);
std::string GetDownloadedFilePath(const std::string& language);
std::string GetDownloadFolder();
bool IsPublishedFile(std::string_view digest);  // in that folder; others are of earlier versions

}  // namespace LocalizationServiceSpec
