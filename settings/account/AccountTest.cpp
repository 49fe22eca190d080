/*
 * Plays through the account features as a player would: it presses buttons by their text, lets
 * time pass, and checks what is seen and what was sent to the server. The phone's part is played
 * by answers registered with PhoneBridge, and single server replies can be replaced, delayed or
 * left out. Several tests go from one game to another and back, with 100001 as the first player
 * and 100002 as the one made by a new game.
 */
#include "devserver/PlayTest.h"
#include "devserver/features/activities/EventRewards.h"
#include "engine/device/PhoneBridge.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/GlacierAccountUrlModel.h"
#include "player/models/PlayerModel.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindDataProvider.h"
#include "settings/account/AccountBindHandler.h"
#include "settings/account/AccountChecks.h"
#include "settings/account/MigrateView.h"
#include "settings/account/RetrieveAccount.h"
#include "settings/account/dialogs/GlacierDialogs.h"

namespace {

TEST(AccountChecksTest, WhatMayBeTyped) {
    using namespace AccountChecks;
    EXPECT_TRUE(CheckIsPhoneNumberFormat("13812345678"));
    // In turn: empty, a second digit outside 3 to 9, one digit too few, and a country code that
    // makes it 14 characters long.
    for (const char* wrong : {"", "12812345678", "1381234567", "+8613812345678"})
        EXPECT_FALSE(CheckIsPhoneNumberFormat(wrong)) << wrong;
    // The third shows that an address inside a sentence is enough. The "!" after it does no harm,
    // as the host is accepted at its first dot with a word behind it.
    for (const char* right :
         {"ann@example.com", "a.b+c@mail.some-host.org", "write to ann@example.com!", "josé@example.com"})
        EXPECT_TRUE(CheckIsMailFormat(right)) << right;
    // Each lacks one thing: the '@', a word before it, a dot in the host, a word before the dot, a
    // word between two dots.
    for (const char* wrong : {"", "ann", "@example.com", "ann@example", "ann@.com", "ann@host..com"})
        EXPECT_FALSE(CheckIsMailFormat(wrong)) << wrong;
    // There is an '@' but no dot, so the whole text is read before it fails. The check does this
    // in loops; a matcher that recurses for each character could run out of stack here.
    EXPECT_FALSE(CheckIsMailFormat(std::string(200'000, 'a') + "@" + std::string(200'000, 'a')));

    EXPECT_EQ(WrongWithPassWord("abc123"), nullptr);
    // Five characters are too short. The next one has a valid length but no digit, and so gets the
    // other key.
    EXPECT_STREQ(WrongWithPassWord("abc12"), "glacier_account_tip2");
    EXPECT_STREQ(WrongWithPassWord("abcdefg"), "glacier_account_3");
    // Without an '@' the first seven characters stay and four stars follow, whatever the length.
    // With one, half the name stays: 3 of 6 here. For "zoé", counting bytes would give 4 and keep
    // 2 instead of 1.
    EXPECT_EQ(ChangeAccountName("13812345678"), "1381234****");
    EXPECT_EQ(ChangeAccountName("abcdef@example.com"), "abc***@example.com");
    EXPECT_EQ(ChangeAccountName("zoé@example.com"), "z**@example.com");
}

class AccountTest : public PlayTest {
protected:
    // The phone has Facebook, where the player signs in as this one.
    static void SignInAs(const std::string& userId) {
        PhoneBridge::Answer("Facebook", "isInitialized", [](const BridgeArguments&) { return JsonValue(true); });
        PhoneBridge::Answer("Facebook", "logout", [](const BridgeArguments&) { return JsonValue(); });
        // The call itself returns an empty value, and the result travels separately through Tell,
        // as a message from the phone. The id is captured by value because this lambda outlives
        // SignInAs.
        PhoneBridge::Answer("Facebook", "login", [userId](const BridgeArguments&) {
            PhoneBridge::Tell("OnResponseBindPlatform", JsonValue()
                                                            .Set("platform", 1)
                                                            .Set("userId", userId)
                                                            .Set("userName", "Ann Field")
                                                            .Set("token", "secret")
                                                            .Text());
            return JsonValue();
        });
    }
};

// The player is tested first, since WaitUntil may ask during a change of games, when there may be
// none whose Uid could be read.
std::function<bool()> Plays(const std::string& uid) {
    return [uid] { return Systems().Player() && Me().Uid == uid; };
}

TEST_F(AccountTest, AnAccountIsBoundAndFreed) {
    Systems().Setting()->ShowAccountBindView();
    Press("Bind or unbind");
    Press("Sign in to Facebook");
    // SignInAs hasn't been called yet, so no Facebook answers on the phone.
    WaitUntil([] { return Sees("Facebook can't be reached"); });

    SignInAs("77");
    // Longer than the 3 seconds for which SignIn puts up the wait interface after the first try.
    Run(4);
    Press("Sign in to Facebook");
    WaitUntil([] { return Sees("The account is bound."); });
    EXPECT_EQ(Sent("user.bind").GetUtfString("facebook"), "77");
    Look("account-platforms");
    PressBack();
    Look("account-bound");
    EXPECT_TRUE(Sees("Ann Field"));

    // A new login shows that the binding comes back from the server and wasn't only remembered by
    // the page.
    Relogin();
    EXPECT_TRUE(BoundAccounts().IsBound(EnumBindPlatform::FaceBook));
    Systems().Setting()->ShowAccountBindView();
    Press("Bind or unbind");
    // The same button now frees the account, since OnClickPlatform sends a bound one to
    // DoUnBindAccount. That asks first, hence the "OK".
    Press("Logout from Facebook");
    Press("OK");
    WaitUntil([] { return Sees("The account is unbound."); });
    // The same number as "platform" in the phone's answer, but sent as text.
    EXPECT_EQ(Sent("bind.cancel").GetUtfString("type"), "1");
    EXPECT_FALSE(BoundAccounts().IsBoundAccount());
}

TEST_F(AccountTest, WhoNeverHeardThatHeHasBoundItCanBindItAgain) {
    SignInAs("77");
    AccountBindHandler& handler = Systems().Setting()->AccountBindHandler;
    // The first request gets no reply, so the game must go on counting the account as unbound. The
    // second sign-in with the same id must still succeed.
    Server->Answer("user.bind", {.times = 0});
    handler.LoginPlatform(EnumBindPlatform::FaceBook, EnumAccountOperationType::BindAccount);
    Run(16);
    EXPECT_FALSE(BoundAccounts().IsBoundAccount());
    handler.LoginPlatform(EnumBindPlatform::FaceBook, EnumAccountOperationType::BindAccount);
    WaitUntil([] { return BoundAccounts().IsBoundAccount(); });
}

// The handler's mode is changed to binding behind the open page. The page keeps its own mOperation
// and passes that to LoginPlatform, so the sign-in still counts as a switch.
TEST_F(AccountTest, ThePageForSwitchingBindsNothing) {
    SignInAs("77");
    Systems().Setting()->ShowAccountBindView();
    Press("Switch account");
    // Meanwhile the phone signs in to its store by itself.
    Systems().Setting()->AccountBindHandler.CurrentOperationType = EnumAccountOperationType::BindAccount;
    Press("Sign in to Facebook");
    // Agrees to the warning for players who leave a game with no account bound.
    Press("OK");
    WaitUntil([] { return Sees("No city belongs to this account."); });
    EXPECT_FALSE(BoundAccounts().IsBoundAccount());
}

TEST_F(AccountTest, ANewGameBeginsAndTheOldOneIsFoundAgain) {
    AccountBindHandler* handler = &Systems().Setting()->AccountBindHandler;
    SignInAs("77");
    handler->LoginPlatform(EnumBindPlatform::FaceBook, EnumAccountOperationType::BindAccount);
    WaitUntil([] { return BoundAccounts().IsBoundAccount(); });
    Systems().Setting()->ShowAccountBindView();
    Press("New game");
    Look("account-warning");
    // One "OK" is enough, as an account is bound. Without one there is a second warning, as
    // AGameIsFoundByItsCode shows.
    Press("OK");
    WaitUntil(Plays("100002"), 60);
    // The binding stays with the old game and doesn't follow the player into the new one.
    EXPECT_FALSE(BoundAccounts().IsBoundAccount());

    Run(5);
    // Fetched again, because the change of games may have replaced the systems and with them the
    // old handler.
    handler = &Systems().Setting()->AccountBindHandler;
    handler->LoginPlatform(EnumBindPlatform::FaceBook, EnumAccountOperationType::SwitchAccount);
    WaitUntil([] { return Sees("There is a city with this account."); });
    Look("account-found");
    Press("OK");
    Press("OK");
    WaitUntil(Plays("100001"), 60);
    ComeHome();
    EXPECT_TRUE(BoundAccounts().IsBound(EnumBindPlatform::FaceBook));
    EXPECT_TRUE(MailIfOffline(Server->Player("100002"), 0, {}, "")) << "events pay him by mail in the other game, too";
}

// An answer without an id binds nothing. He only hears of it if he has asked.
TEST_F(AccountTest, AnEmptyAnswerIsAFailure) {
    // Nobody has asked for a sign-in here, so the failure must stay silent. Below, the same lack
    // of an id follows a LoginPlatform call and has to be reported.
    Systems().Setting()->AccountBindHandler.OnResponsedBindPlatform(R"({"platform":2})");
    Run(1);
    EXPECT_FALSE(Sees("couldn't be bound"));
    SignInAs("");
    Systems().Setting()->AccountBindHandler.LoginPlatform(EnumBindPlatform::FaceBook,
                                                          EnumAccountOperationType::BindAccount);
    WaitUntil([] { return Sees("couldn't be bound"); });
    EXPECT_FALSE(Sent("user.bind"));
}

TEST_F(AccountTest, AGameIsFoundByItsCode) {
    // With this status the page shows the player's own code, although MigrateCodeUseSwitch is
    // still off. The code seen here is the one that leads back from the new game at the end.
    Systems().Session()->LoginSessioner().MigrateStatus = MigrateStatusCode::Migrated;
    MigrateView::Open();
    WaitUntil([] { return Sees("MOVE100001"); });
    Look("account-code");
    Press("Close");

    // Who has bound no account is warned twice.
    Systems().Setting()->AccountBindHandler.DoStartWithNewAccount();
    Press("OK");
    // The first "OK" leads only to the second warning, and nothing may have been sent by then.
    EXPECT_TRUE(Sees("This can't be undone!"));
    EXPECT_FALSE(Sent("new_account"));
    Server->Answer("new_account", {.delay = 20, .errorCode = "E100020"});
    Press("OK");
    // One more than the delay of 20, so the refusal has arrived. The next attempt is meant to go
    // through.
    Run(21);
    EXPECT_FALSE(Sees("This can't be undone!")) << "the refusal was late";
    Systems().Setting()->AccountBindHandler.DoStartWithNewAccount();
    Press("OK");
    Press("OK");
    WaitUntil(Plays("100002"), 60);
    ComeHome();

    Tuning().Switch.ItemSwitch.MigrateCodeUseSwitch = true;
    MigrateView::Open();
    Press("Move here");
    // An empty field is stopped at once, without a question. The wrong code below is first
    // confirmed and then refused in a later message.
    EXPECT_TRUE(Sees("Type the code first."));
    Type("MOVE1");
    Look("account-move");
    Press("Move here");
    Press("OK");
    WaitUntil([] { return Sees("This code isn't right."); });
    Press("OK");
    Type("MOVE100001");
    Press("Move here");
    Press("OK");
    WaitUntil(Plays("100001"), 60);
}

TEST_F(AccountTest, TheStoresAccountMayHaveNoOtherCity) {
    AccountBindHandler& handler = Systems().Setting()->AccountBindHandler;
    handler.TestingLoginSucess(EnumBindPlatform::AppStore, EnumAccountOperationType::BindAccount, "42");
    EXPECT_FALSE(Sent("user.bind"));
    // TestingLoginSucess leaves the handler's mode alone, so the test has to set it itself. The
    // call above ran as a binding and sent nothing.
    handler.CurrentOperationType = EnumAccountOperationType::RetrieveAccount;
    handler.TestingLoginSucess(EnumBindPlatform::AppStore, EnumAccountOperationType::RetrieveAccount, "42");
    WaitUntil([] { return Sees("There is no other city to be found."); });
    // Looking for a lost game uses the same request as binding, so the assertion before the
    // retrieval matters: it shows that this one came from there.
    EXPECT_EQ(Sent("user.bind").GetUtfString("pf"), "AppStore");
}

TEST_F(AccountTest, SmallWindowsBindThePublishersAccount) {
    const std::string phone = "13812345678";
    ShowGlacierView(EnumGlacierViewType::SignNi);
    Look("dialog-signin");
    Press("Log in");
    EXPECT_TRUE(Sees("This isn't a valid account name."));
    Press("New account");
    Type(phone, "inp_userAccount");
    Type("abc123", "inp_TokenAccount");
    // Differs from the first password on purpose. The code can be requested all the same; only
    // "Create" compares the two.
    Type("abc124", "inp_TokenAccount2");
    Press("Get a code");
    WaitUntil([] { return Sees("Sent"); });
    Look("dialog-create");
    Press("Create");
    EXPECT_TRUE(Sees("The two passwords differ."));
    Type("abc123", "inp_TokenAccount2");
    // No message reaches a real phone, so the code is read from what the test server has kept for
    // this number.
    Type(Player().Kept["accountService"]["codes"].Get("name", phone)["code"].Text(), "inp_verification");
    Press("Create");
    WaitUntil([] { return Sees("Copper Hill"); });
    Run(4);  // the toasts go
    Look("dialog-bound");
    Press("Unbind");
    Press("OK");
    WaitUntil([] { return !BoundAccounts().IsBoundAccount(); });

    Run(4);
    // Unbinding frees the game but doesn't delete the account. That is why "abc124" is refused as
    // a wrong password for an account that still exists.
    ShowGlacierView(EnumGlacierViewType::SignNi);
    Type(phone, "inp_userAccount");
    Type("abc124", "inp_TokenAccount");
    Press("Log in");
    WaitUntil([] { return Sees("The password is wrong."); });
}

// Each entry has a name for the picture, a way to open the window, and a text that belongs to it.
TEST_F(AccountTest, Gallery) {
    Gallery({
        {"dialog-password", [] { ShowGlacierView(EnumGlacierViewType::ChangePassword); }, "A new password"},
        {"dialog-tips", [] { ShowGlacierView(EnumGlacierViewType::CreateNewTips); }, "Your account is a phone number."},
        {"dialog-forget", [] { ShowGlacierView(EnumGlacierViewType::Forget); }, "Forgot your password?"},
        {"account-retrieve", &RetrieveAccount::Open, "Find my account"},
        {"account-publisher",
         [] {
             // Has to be set before the page opens, since AccountBindView reads it once in
             // OnInitializeComponent.
             Systems().Player()->GlacierAccountUrlModel.Switch = true;
             Systems().Setting()->ShowAccountBindView();
         },
         "One account for all our games"},
        {"account-new-game", [] { Systems().Setting()->AccountBindHandler.DoStartWithNewAccount(); }, "Careful!"},
    });
}

}  // namespace
