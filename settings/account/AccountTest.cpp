#include "devserver/PlayTest.h"
#include "engine/device/PhoneBridge.h"
#include "player/PlayerSystem.h"
#include "player/models/GlacierAccountUrlModel.h"
#include "player/models/PlayerModel.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindDataProvider.h"
#include "settings/account/AccountBindHandler.h"
#include "settings/account/AccountChecks.h"

namespace {

TEST(AccountChecksTest, WhatMayBeTyped) {
    using namespace AccountChecks;
    EXPECT_TRUE(CheckIsPhoneNumberFormat("13812345678"));
    for (const char* wrong : {"", "12812345678", "1381234567", "+8613812345678"})
        EXPECT_FALSE(CheckIsPhoneNumberFormat(wrong)) << wrong;
    for (const char* right : {"ann@example.com", "a.b+c@mail.some-host.org", "write to ann@example.com!"})
        EXPECT_TRUE(CheckIsMailFormat(right)) << right;
    for (const char* wrong : {"", "ann", "@example.com", "ann@example", "ann@.com", "ann@host..com"})
        EXPECT_FALSE(CheckIsMailFormat(wrong)) << wrong;
    EXPECT_FALSE(CheckIsMailFormat(std::string(200'000, 'a') + "@" + std::string(200'000, 'a')));

    EXPECT_EQ(WrongWithPassWord("abc123"), nullptr);
    EXPECT_STREQ(WrongWithPassWord("abc12"), "glacier_account_tip2");
    EXPECT_STREQ(WrongWithPassWord("abcdefg"), "glacier_account_3");
    EXPECT_EQ(ChangeAccountName("13812345678"), "1381234****");
    EXPECT_EQ(ChangeAccountName("abcdef@example.com"), "abc***@example.com");
}

class AccountTest : public PlayTest {
protected:
    static AccountBindDataProvider& Accounts() { return Systems().Setting()->AccountBindProvider; }
    // The phone has Facebook, where the player signs in as this one.
    static void SignInAs(const std::string& userId) {
        PhoneBridge::Answer("Facebook", "isInitialized", [](const BridgeArguments&) { return JsonValue(true); });
        PhoneBridge::Answer("Facebook", "logout", [](const BridgeArguments&) { return JsonValue(); });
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

TEST_F(AccountTest, AnAccountIsBoundAndFreed) {
    Systems().Setting()->ShowAccountBindView();
    Press("Bind or unbind");
    Press("Sign in to Facebook");
    WaitUntil([] { return Sees("Facebook can't be reached"); });

    SignInAs("77");
    Run(4);
    Press("Sign in to Facebook");
    WaitUntil([] { return Sees("The account is bound."); });
    EXPECT_EQ(Sent("user.bind").GetUtfString("facebook"), "77");
    Look("account-platforms");
    PressBack();
    Look("account-bound");
    EXPECT_TRUE(Sees("Ann Field"));

    Relogin();
    EXPECT_TRUE(Accounts().IsBound(EnumBindPlatform::FaceBook));
    Systems().Setting()->ShowAccountBindView();
    Press("Bind or unbind");
    Press("Facebook sign-out");
    Press("OK");
    WaitUntil([] { return Sees("The account is unbound."); });
    EXPECT_EQ(Sent("bind.cancel").GetUtfString("type"), "1");
    EXPECT_FALSE(Accounts().IsBoundAccount());
}

TEST_F(AccountTest, ANewGameBeginsAndTheOldOneIsFoundAgain) {
    const auto plays = [](const std::string& uid) {
        return [uid] { return Systems().Player() && Systems().Player()->PlayerInfo.Uid == uid; };
    };
    AccountBindHandler* handler = &Systems().Setting()->AccountBindHandler;
    SignInAs("77");
    handler->LoginPlatform(EnumBindPlatform::FaceBook, EnumAccountOperationType::BindAccount);
    WaitUntil([] { return Accounts().IsBoundAccount(); });
    Systems().Setting()->ShowAccountBindView();
    Press("New game");
    Look("account-warning");
    Press("OK");
    WaitUntil(plays("100002"), 60);
    EXPECT_FALSE(Accounts().IsBoundAccount());

    Run(5);
    handler = &Systems().Setting()->AccountBindHandler;
    handler->LoginPlatform(EnumBindPlatform::FaceBook, EnumAccountOperationType::SwitchAccount);
    WaitUntil([] { return Sees("There is a city with this account."); });
    Look("account-found");
    Press("OK");
    Press("OK");
    WaitUntil(plays("100001"), 60);
    ComeHome();
    EXPECT_TRUE(Accounts().IsBound(EnumBindPlatform::FaceBook));
}

// An answer without an id binds nothing.
TEST_F(AccountTest, AnEmptyAnswerIsAFailure) {
    SignInAs("");
    Systems().Setting()->AccountBindHandler.LoginPlatform(EnumBindPlatform::FaceBook,
                                                          EnumAccountOperationType::BindAccount);
    WaitUntil([] { return Sees("couldn't be bound"); });
    EXPECT_FALSE(Sent("user.bind"));
}

TEST_F(AccountTest, Gallery) {
    Gallery({
        {"account-publisher",
         [] {
             Systems().Player()->GlacierAccountUrlModel.Switch = true;
             Systems().Setting()->ShowAccountBindView();
         },
         "One account for all our games"},
        {"account-new-game", [] { Systems().Setting()->AccountBindHandler.DoStartWithNewAccount(); }, "Careful!"},
    });
}

}  // namespace
