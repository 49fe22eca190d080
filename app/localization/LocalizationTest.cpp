/*
 * Runs the localization service against a small package of text files and a local content server.
 * The package holds keys, English and German texts, and digests for Spanish and Finnish, whose
 * texts must come from the server. Choose() saves a language, resolves it and loads its texts;
 * AwaitTexts() then waits as the login does, while a timer drives DownloadService every frame.
 */
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "assets/download/DownloadService.h"
#include "assets/resources/SpecialDirectories.h"
#include "devserver/ContentServer.h"
#include "engine/device/Device.h"
#include "engine/io/Files.h"
#include "engine/io/Md5.h"
#include "engine/test/EngineTest.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "net/NetConfig.h"

namespace {

class LocalizationTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        AssetBundleSpec::SetResourceTest(false);
        AssetBundleSpec::SetPackagePath(Files::DataFolder() + "/package");
        // A key belongs to the text on the same line of each language's file. The key "lines" ends
        // before the \r, but "spaced " keeps its trailing space.
        Ship("indexer.lang", "title\n\nlines\r\nspaced \nlast");
        // The byte order mark must not become part of "Title". A written \n turns into a line
        // break while \t stays as it is, and the sixth line has no key.
        Ship("text_en.lang", "\xEF\xBB\xBFTitle\n\none\\ntwo\\t\nSpaced\nLast\nOne too many");
        Ship("text_de.lang", "Titel\n\n\nAbstand");
        // Finnish gets the digest of "other", so no different body may be accepted for it.
        Ship("langmd5.txt", "es " + Md5Text(mSpanish) + "\nfi " + Md5Text("other") + "\n");
        NetConfig::Instance().CDN.CurrentCDN.SetAssertsUrl(mServer.Url());
        mUpdate = Timer::EveryFrame(&DownloadService::Update);
        DownloadService::SetRequiredDiskFreeSpaceInMegaByte(0);
        PublishHelper::SetChannelId("de_rered_or");
    }
    void TearDown() override {
        mUpdate = {};
        EngineTest::TearDown();
    }
    static void Ship(const std::string& name, const std::string& text) {
        Files::Write(Files::DataFolder() + "/package/" + LocalSpecialDirectorySpec::LangFolder + name, text);
    }
    static LocalizationService& Service() { return LocalizationService::Instance(); }
    static void Choose(const std::string& language) {
        // Saved first, because UpdateCurrentLanguage() starts from the stored choice and Load()
        // from the language which that yields.
        UserDefaultSecured::SetStringForKey(LocalizationServiceSpec::SAVED_LANGUAGE_ABBR, language);
        Service().UpdateCurrentLanguage();
        Service().Load();
    }
    // Plays the wait of the login.
    void AwaitTexts() {
        const Routine wait = Service().GetAssemblyResult().Start();
        RunUntil([&] { return wait.IsDone(); });
    }

    const std::string mSpanish = "Título\n\n\nEspacio\n";
    ContentServer mServer;
    Disposable mUpdate;
};

TEST_F(LocalizationTest, WhatIsntTranslatedShowsInEnglish) {
    Choose("en");
    EXPECT_EQ(Lang::GetString("title"), "Title");
    EXPECT_EQ(Lang::GetString("lines"), "one\ntwo\\t");
    EXPECT_EQ(Lang::GetString("spaced "), "Spaced");
    EXPECT_EQ(Lang::GetString("spaced"), "");
    Choose("de");
    EXPECT_EQ(Lang::GetString("title"), "Titel");
    EXPECT_EQ(Lang::GetString("spaced "), "Abstand");
    EXPECT_EQ(Lang::GetString("last"), "Last");
    Choose("en");
    EXPECT_EQ(Lang::GetString("title"), "Title");
}

TEST_F(LocalizationTest, OtherLanguagesAreDownloadedOnce) {
    const std::string path = "/qv/de_rered_or/lang/" + Md5Text(mSpanish);
    mServer.Set(path, {.body = mSpanish});
    // No disk has 2^40 megabytes free, so the download can't succeed, yet the wait must end.
    DownloadService::SetRequiredDiskFreeSpaceInMegaByte(1LL << 40);
    Choose("es");
    AwaitTexts();
    EXPECT_EQ(Lang::GetString("title"), "Title") << "a full disk doesn't keep the player out";
    DownloadService::SetRequiredDiskFreeSpaceInMegaByte(0);
    // The first round downloads the file and the second must find it stored, hence the single
    // request below.
    for (int start = 0; start < 2; ++start) {
        Choose("es");
        AwaitTexts();
        EXPECT_EQ(Lang::GetString("title"), "Título");
        EXPECT_EQ(Lang::GetString("last"), "Last");
    }
    EXPECT_EQ(mServer.Requests(path), 1);
    EXPECT_EQ(UserDefaultSecured::GetStringForKey("es"), Md5Text(mSpanish));
}

// The login waits for no file that is missing or has a wrong or unknown digest, and for no other choice.
TEST_F(LocalizationTest, AFailedDownloadLeavesEnglish) {
    // Each language fails in its own way: "es" has no file on the server, the body for "fi"
    // doesn't match its digest, and "sv" has no digest.
    mServer.Set("/qv/de_rered_or/lang/" + Md5Text("other"), {.body = "Forged"});
    for (const char* language : {"es", "fi", "sv"}) {
        Choose(language);
        AwaitTexts();
        EXPECT_EQ(Lang::GetString("title"), "Title") << language;
    }
    // German is chosen before the Spanish download is awaited, so the outcome of that download
    // must not touch the German texts.
    Choose("es");
    Choose("de");
    AwaitTexts();
    EXPECT_EQ(Lang::GetString("title"), "Titel");
    mServer.Set("/qv/de_rered_or/lang/" + Md5Text("other"), {.body = "other"});
    Choose("fi");
    AwaitTexts();
    EXPECT_EQ(Lang::GetString("title"), "other") << "the next choice tries again";
}

TEST_F(LocalizationTest, ChineseStoresAndUnknownLanguages) {
    // "xx" is no known language, so the device's language is taken.
    Device::Facts().language = "ru";
    Choose("xx");
    EXPECT_EQ(Service().CurrentLanguageAbbr(), "ru");
    // With this channel, simplified Chinese wins even over a shipped language that the player
    // chose.
    PublishHelper::SetChannelId("kel_android_cn");
    Choose("de");
    EXPECT_EQ(Service().CurrentLanguageAbbr(), "zh_CN");
}

}  // namespace
