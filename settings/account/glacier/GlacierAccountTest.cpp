/*
 * Plays the windows of the publisher's accounts from the first guide page to a deleted account, by
 * pressing and typing what a player would. The fixture brings the steps that several tests share,
 * such as binding an account or starting again the next day. Checks look at the words on the
 * screen and at what the account service has stored, and some tests change that store or prepare
 * an answer to bring about a refusal or a delay. An answer must be prepared before the press that
 * asks for it.
 */
#include <filesystem>

#include "app/platform/PublishHelper.h"
#include "devserver/PlayTest.h"
#include "engine/Engine.h"
#include "engine/device/Input.h"
#include "engine/io/Files.h"
#include "engine/io/Md5.h"
#include "engine/net/Web.h"
#include "player/PlayerSystem.h"
#include "player/models/GlacierAccountUrlModel.h"
#include "player/models/PlayerModel.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindDataProvider.h"
#include "settings/account/GlacierImplV2.h"
#include "settings/blocklist/ChatShieldDataController.h"

namespace {

class GlacierAccountTest : public PlayTest {
protected:
    static constexpr const char *mail = "ann@example.com", *phone = "13812345678", *password = "abc123";

    std::string mChannel;
    // A test that needs its channel after a restart fills mChannel before StartNextDay; an empty
    // one leaves the channel as it is.
    void BeforeLogin() override {
        Server->Remember();
        if (!mChannel.empty()) PublishHelper::SetChannelId(mChannel);
    }
    // He closes the program and opens it: what device and server have stored is there.
    void StartNextDay() {
        Server->Save();
        StartAgain();
        Begin();
    }

    static void Open(EnumGAOpenOperation operation) { Systems().Setting()->Glacier->ShowAccountView(operation); }
    static bool IsBound() { return BoundAccounts().IsBound(EnumBindPlatform::Glacier); }
    // Asks for the player system first, because there may be none while the game changes players.
    // The uid is captured by value, so the condition outlives the call that made it.
    static std::function<bool()> Plays(const std::string& uid) {
        return [uid] { return Systems().Player() && Me().Uid == uid; };
    }
    static std::function<bool()> IsSeen(const std::string& words) {
        return [words] { return bool(Sees(words)); };
    }

    // A reference into the service's own store: tests read results here and also write to it, to
    // put an account into a state that would take long to reach by playing.
    DevValue& Service() { return Server->FirstGame().Kept["accountService"]; }
    // The code is read from the store by the account's name, since no message arrives in a test.
    std::string CodeFor(const std::string& name) { return Service()["codes"].Get("name", name)["code"].Text(); }

    // From the start window to the page after the last one.
    void Register(const std::string& name) {
        // Stops with the code typed but not confirmed, so the caller still has to press OK. The
        // code may only be read after the words about it appear, because the service makes it for
        // this request.
        Press("New account");
        Press("Continue");
        Type(name, "mEmailIF");
        Type(password, "mPasswordIF");
        Type(password, "mAgainPasswordIF");
        Press("OK");
        WaitUntil(IsSeen("We sent a code"));
        Type(CodeFor(name), "mVerification");
    }
    // Checks nothing itself, so it serves for right and wrong passwords. One second is enough for
    // a prompt answer; a test with a delayed one must run on by itself.
    static void LogIn(const std::string& name, const std::string& typed) {
        Type(name, "mEmailIF");
        Type(typed, "mPasswordIF");
        Press("OK");
        Run(1);
    }
    // A remembered account opens without a password: whoever reads the device's files must not find it.
    void ExpectNoSecretsOnTheDevice() {
        // The uuid comes from the service's store, as no window shows it.
        const std::string uuid = Service()["accounts"].Get("name", mail)["uuid"].Text();
        int files = 0;
        for (const auto& file : std::filesystem::recursive_directory_iterator(Files::DataFolder())) {
            if (!file.is_regular_file() || file.path().extension() == ".state") continue;  // the server's memory
            const std::string bytes = Files::Read(file.path()).value_or("");
            // The password is looked for both as typed and as its MD5 text.
            for (const std::string& secret : {uuid, std::string(mail), std::string(password), Md5Text(password)})
                EXPECT_EQ(bytes.find(secret), bytes.npos) << file.path() << " holds " << secret;
            ++files;
        }
        // Without this, an empty folder would pass as one without secrets.
        EXPECT_GT(files, 0);
    }
    // A player who has bound an account.
    void BindAnAccount(const std::string& name) {
        Open(EnumGAOpenOperation::LoginAccount);
        // The guide comes up only until it has been ended once on the device, so both beginnings
        // must work here.
        if (Sees("Skip")) Press("Skip");
        Register(name);
        Press("OK");
        WaitUntil(IsSeen("Your account is ready."));
        Press("OK");
        WaitUntil(&IsBound);
        WaitUntil([] { return !AccountManager::IsOpen(); });
        Run(6);
    }
};

TEST_F(GlacierAccountTest, ANewAccountIsBoundAndLookedAfter) {
    Systems().Setting()->ShowAccountBindView();
    Look("publisher-offer");
    Press("Bind the account");
    Look("publisher-guide");
    // With pages as wide as the window, a drag over 0.6 of the width is more than half a page, so
    // the release rounds up to the second page.
    Drag(Part(0.8f, 0.5f), {-Part(0.6f, 0).x, 0});
    WaitUntil(IsSeen("Your city is safe"), 2);
    // Starts at 2, where the drag has led: two presses reach pages 3 and 4, and the third ends the
    // guide.
    for (int page = 2; page <= 4; ++page) Press("Next");
    Look("publisher-start");
    Press("New account");
    Look("publisher-welcome");
    Press("Continue");
    // The form is still empty, which must bring an alert instead of a request.
    Press("OK");
    EXPECT_TRUE(Sees("Something is missing."));
    Look("publisher-alert");
    PressBack();
    Type(mail, "mEmailIF");
    Type(password, "mPasswordIF");
    Type("abc124", "mAgainPasswordIF");
    // The first OK brings the alert about the passwords, the second one closes it, so that the
    // field can be corrected.
    Press("OK");
    Press("OK");  // the passwords differ
    Type(password, "mAgainPasswordIF");
    Look("publisher-register");
    Press("OK");
    WaitUntil(IsSeen("We sent a code"));
    // Longer than the field takes, and wrong as well: the next answer has to refuse it.
    Type("1234567", "mVerification");
    Input::Press({Key::Home, ""});
    Input::Type("8");  // there is no room before the others, either
    Look("publisher-code");
    Press("OK");
    WaitUntil(IsSeen("The code is wrong"));
    Press("OK");
    Type(CodeFor(mail), "mVerification");
    Press("OK");
    WaitUntil(IsSeen("Your account is ready."));
    Look("publisher-ready");
    Press("OK");
    WaitUntil(&IsBound);
    // The account service knows the account by now; this is the game's own message, which binds it
    // to the player.
    EXPECT_EQ(Sent("user.bind").GetUtfString("bindPf"), "glacier");
    WaitUntil([] { return !AccountManager::IsOpen(); });
    EXPECT_TRUE(Sees("a**@example.com"));
    EXPECT_TRUE(Player().Kept["mails"].Find("title", "mail_bind_title")) << "with the present";

    // After a new login the binding must come from what the server has kept, not from the windows
    // just closed.
    Relogin();
    Systems().Setting()->ShowAccountBindView();
    Press("Account settings");
    WaitUntil(IsSeen("Copper Hill"));
    Run(1);
    Look("publisher-games");
    Press("Get it");
    EXPECT_TRUE(Sees("Look for this game"));
    Press("Settings");
    Tap("mNewsSwitchToggle");
    Tap("mSelectToggle", "Marsh");
    Look("publisher-settings");
    const DevValue& account = Service()["accounts"].Get("name", mail);
    EXPECT_EQ(account["news"].Int(), 1);
    // Marsh is stored under "2" here. The reference sees later changes, so it serves again after
    // the refusal.
    EXPECT_TRUE(account["newsOf"]["2"].Bool());
    // The next tap would switch Marsh off. As it is refused, the page opened anew must find it
    // still on.
    Server->Answer("receiveMessage", {.errorCode = "500"});
    Tap("mSelectToggle", "Marsh");
    Run(1);
    Tap("mCloseBtn");
    Open(EnumGAOpenOperation::SettingAccount);
    WaitUntil(IsSeen("Copper Hill"));
    EXPECT_TRUE(account["newsOf"]["2"].Bool()) << "a refused switch goes back";

    Tap("mCloseBtn");
    Press("Bind or unbind");
    Press("Game account sign-out");
    Press("OK");
    WaitUntil(IsSeen("The account is unbound."));
    Relogin();
    EXPECT_FALSE(IsBound());
}

// The game of another account, and back by one tap.
TEST_F(GlacierAccountTest, ARememberedAccountLeadsBackToItsGame) {
    BindAnAccount(mail);
    // Starts a new game from the account window and waits for its player. The loop confirms as
    // many warnings as come, so it doesn't depend on their number.
    const auto beginAnew = [](const std::string& uid) {
        Systems().Setting()->ShowAccountBindView();
        Press("New game");
        while (Sees("Careful!") || Sees("This can't be undone!")) Press("OK");
        WaitUntil(Plays(uid), 60);
        ComeHome();
        Run(5);
    };
    // Takes the offer to return and the question after it, one OK for each. Then player, binding,
    // account name and block list must all be those of the first game.
    const auto goBack = [] {
        WaitUntil(IsSeen("There is a city with this account."));
        Press("OK");
        Press("OK");
        WaitUntil(Plays("100001"), 60);
        ComeHome();
        EXPECT_TRUE(IsBound());
        EXPECT_EQ(BoundAccounts().GetBindData(EnumBindPlatform::Glacier)->PlatformUserName, mail);
        EXPECT_TRUE(BlockList().IsShield("200003"));
    };
    const auto blocks = [] { return BlockList().IsShield("200003"); };
    // The first player has to block someone at the start, or the empty list of the second would
    // prove nothing.
    EXPECT_TRUE(blocks());
    beginAnew("100002");
    EXPECT_FALSE(IsBound());
    EXPECT_FALSE(blocks()) << "each player has his own list";
    StartNextDay();
    EXPECT_TRUE(Plays("100002")()) << "each start goes on with the game that was played last";
    Open(EnumGAOpenOperation::SwitchAccount);
    // No account is remembered yet, so the switch opens the login page instead of the list.
    Press("Continue");
    // The second half depends on this: it makes the account appear in the list after the restart.
    Press("Remember me");
    Look("publisher-login");
    LogIn(mail, password);
    WaitUntil(IsSeen("You are logged in."));
    Press("OK");
    goBack();

    beginAnew("100003");
    StartNextDay();
    // Checked while the account is remembered, when the device has the most to tell.
    ExpectNoSecretsOnTheDevice();
    Open(EnumGAOpenOperation::SwitchAccount);
    Look("publisher-remembered");
    // One tap without a password, in contrast to the first return.
    Press("Switch", mail);
    goBack();

    Open(EnumGAOpenOperation::SwitchAccount);
    // The only entry goes, so the list has to say that it is empty.
    Tap("mRemoveGABtn");
    Press("OK");
    EXPECT_TRUE(Sees("No account is known on this device."));
    Look("publisher-forgotten");
}

// As with a game server that is a program of its own.
TEST_F(GlacierAccountTest, TheServiceIsReachedOverARealLine) {
    Server->Listen(0, 0);
    Relogin();
    // From here on nothing inside the process answers for the service, so requests have to take
    // the line opened above.
    SetWebServer(nullptr);
    BindAnAccount(mail);
    Open(EnumGAOpenOperation::SettingAccount);
    RunUntil(IsSeen("Copper Hill"));
}

// The publisher's other games show these windows, too.
TEST_F(GlacierAccountTest, TheGuideHasThePicturesOfItsGame) {
    for (const EnumGlacierGame game : {EnumGlacierGame::MARSH, EnumGlacierGame::COPPER_HILL}) {
        // Must come before Start, which copies this information. Start also closes the windows of
        // the game before, and as no guide is ended here, the second game begins with one, too.
        AccountManager::SetInitializationInfo({.GameType = game});
        AccountManager::Start({});
        Look("publisher-guide-" + std::to_string(static_cast<int>(game)));
    }
}

TEST_F(GlacierAccountTest, AForgottenPasswordIsReplaced) {
    BindAnAccount(mail);
    Open(EnumGAOpenOperation::LoginAccount);
    Press("Log in");
    Press("Continue");
    LogIn(mail, "wrong1");
    EXPECT_TRUE(Sees("The password is wrong."));
    Press("OK");
    // Longer than the 15 seconds after which the waiting window closes itself. LogIn and Run(16)
    // take about 17 seconds, so the player can type again before the answer comes.
    Server->Answer("loginByPassword", {.delay = 20});
    LogIn(mail, password);
    Run(16);
    EXPECT_TRUE(Sees("Remember me")) << "a silent service changes nothing";
    Type("bob@example.com", "mEmailIF");
    // Brings the time to about 22 seconds, past the delay of 20: the answer arrives now, for a
    // name that is no longer in the field.
    Run(5);
    EXPECT_TRUE(Sees("Remember me")) << "nor does a late answer once he types another name";
    LogIn("bob@example.com", password);
    EXPECT_TRUE(Sees("There is no such account."));
    Press("OK");
    // Here the answer takes 5 seconds, but the login page is closed after about one; the 6 seconds
    // below let it arrive.
    Server->Answer("loginByPassword", {.delay = 5});
    LogIn(mail, password);
    PressBack();
    Run(6);
    EXPECT_TRUE(Sees("New account")) << "nor does an answer for a window that is closed";
    Press("Log in");
    Press("Continue");

    // After too many wrong passwords the windows must be opened again; then a new password helps.
    Service()["accounts"].Get("name", mail)["errors"] = 5;
    // The password is right, and yet five stored errors are enough for a refusal.
    LogIn(mail, password);
    EXPECT_TRUE(Sees("Too many wrong passwords."));
    Press("OK");
    // One key for the login page and one for the start window. With that the stack is empty, and
    // BackBaseView closes everything.
    PressBack();
    PressBack();
    WaitUntil([] { return !AccountManager::IsOpen(); });
    Open(EnumGAOpenOperation::LoginAccount);
    Press("Log in");
    Press("Continue");

    // The registration has already had a code sent to this name, so the interval must pass first.
    Skip(60);  // so often it sends a code
    Press("Forgot your password?");
    Type(mail, "mAccountIF");
    Look("publisher-forgot");
    Press("Send the code");
    WaitUntil(IsSeen("A new password"));
    Type(CodeFor(mail), "mCodeIF");
    Type("new456", "mPasswordIF");
    Type("new456", "mAgainPasswordIF");
    Look("publisher-new-password");
    Press("OK");
    WaitUntil(IsSeen("Your password was changed."));
    Press("OK");
    Press("OK");
    // Shows two things: the new password counts, and the five errors no longer stand in the way.
    LogIn(mail, "new456");
    WaitUntil(IsSeen("You are logged in."));

    // Who leaves by the back key has dropped this login, whatever he begins next.
    PressBack();
    Press("New account");
    Tap("mCloseBtn");
    // Longer than the fade of a quarter of a second. Had closing the page handed the dropped login
    // to the game, IsOpen would be false by now.
    Run(1);
    EXPECT_TRUE(AccountManager::IsOpen());
    Tap("mFAQBtn");
    Press("Can I use it in other games?");
    // Opening the second question has to fold the answer to the first, whose words are looked for
    // below.
    Press("What is the account for?");
    Look("publisher-questions");
    EXPECT_FALSE(Sees("One account holds a city"));
    PressBack();

    DevValue& account = Service()["accounts"].Get("name", mail);
    // Marks the account as one that is being deleted, so that the next login asks whether to keep
    // it.
    account["leaves"] = 1;
    Press("Log in");
    Press("Continue");
    LogIn(mail, "new456");
    WaitUntil(IsSeen("This account is being deleted."));
    Press("Keep it");
    WaitUntil([] { return !AccountManager::IsOpen(); });
    EXPECT_EQ(account["leaves"].Int(), 0);
    EXPECT_TRUE(Sees("Your account stays."));
}

TEST_F(GlacierAccountTest, ADeletedAccountCanBeKeptAtTheNextStart) {
    PublishHelper::SetChannelId(PublishChannelConstant::PUBLISH_KEL_Android_CN);
    BindAnAccount(phone);
    Open(EnumGAOpenOperation::SettingAccount);
    WaitUntil(IsSeen("Copper Hill"));
    Press("Settings");
    Press("Delete");
    Look("publisher-delete-1");
    Press("I understand");
    Look("publisher-delete-2");
    Press("Continue");
    // As above, the code of the registration must be old enough for a new one.
    Skip(60);
    Press("Get a code");
    WaitUntil(IsSeen("We sent a code"));
    Press("OK");
    Type(CodeFor(phone), "mVerificationCode");
    Type(password, "mPassword");
    Look("publisher-delete-3");
    Press("Continue");
    WaitUntil(IsSeen("Delete this account?"));
    Look("publisher-delete-4");
    // Only the final confirmation is refused; code and password have been checked before. The page
    // must stay, so that the player can press again.
    Server->Answer("deleteAccountConfirm", {.errorCode = "500"});
    Press("Delete");
    Run(1);
    EXPECT_FALSE(Sees("Your account will be deleted.")) << "no answer is no yes";
    Look("publisher-no-answer");
    EXPECT_TRUE(Sees("The server can't be reached."));
    Press("Delete");
    WaitUntil(IsSeen("Your account will be deleted."));
    PressBack();
    EXPECT_FALSE(Engine::IsQuitting()) << "the key only closes the alert";
    // The back key has closed the alert without quitting, so the request is sent once more to get
    // the alert again. Only its OK ends the game.
    Press("Delete");
    WaitUntil(IsSeen("Your account will be deleted."));
    Press("OK");
    EXPECT_TRUE(Engine::IsQuitting());

    mChannel = PublishChannelConstant::PUBLISH_KEL_Android_CN;
    // The question about the deleted account comes before the city, so the start must not wait for
    // home.
    BeginsAtHome = false;
    StartNextDay();  // this game speaks Chinese
    WaitUntil(IsSeen("即将注销"), 60);
    Look("publisher-leaving");
    EXPECT_FALSE(Sees("Cancel"));
    Tap("ConfirmBtn");
    Look("publisher-keep");
    // Going back from the second window decides nothing: the first one has to return.
    Tap("mBtnBack");
    WaitUntil(IsSeen("即将注销"));
    Tap("ConfirmBtn");
    Tap("mBtnEnsure");
    ComeHome();
    // The player's own data must know it as well, not just the service.
    EXPECT_FALSE(Systems().Player()->GlacierAccountUrlModel.IsLogouting);
    Relogin();
    Systems().Setting()->ShowAccountBindView();
    Look("publisher-bound-in-chinese");
}

}  // namespace
