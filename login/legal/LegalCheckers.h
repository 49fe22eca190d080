#pragma once
// Dialogs of the law, the stores and the publisher that hold the player before he enters the game. Each opens once.

#include "login/PreLoginChecks.h"

class PrivateRuleConfirmDialogCN;

// The publisher's account is being deleted: the player may keep it.
class GlacierAccountLoginChecker : public IPreLoginChecker {
public:
    EnumPreLoginCheckResult CheckingRoutine() override;

private:
    bool mHasShown = false;
};

// On the Chinese builds a player's first login is that of a guest, or of one whose name and age are known. No login
// uses this check yet.
class WeiXinLoginChecker : public IPreLoginChecker {
public:
    EnumPreLoginCheckResult CheckingRoutine() override;

private:
    bool mHasShown = false, mHasShownCertification = false;  // the login's window, and that of his name and age
};

// The base of those that end with an answer.
class DialogChecker : public IPreLoginChecker {
protected:
    // The notice about privacy. Refusing it fails the check.
    Ref<PrivateRuleConfirmDialogCN> ShowPrivateRule(bool isCn, bool isUpdate, const char* reported);
    void OnPassed();
    void OnFailed() { mResult = EnumPreLoginCheckResult::Failed; }

    bool mHasShown = false;
    EnumPreLoginCheckResult mResult = EnumPreLoginCheckResult::Passed;
};

// The terms that the law on the Japanese channels wants accepted.
class JpLawChecker : public DialogChecker {
public:
    EnumPreLoginCheckResult CheckingRoutine() override;
};

// The consent that European law wants.
class GDPRChecker : public DialogChecker {
public:
    EnumPreLoginCheckResult CheckingRoutine() override;
};

// One Chinese store's own rule, before its account is asked for. Whoever refuses it can't play.
class XiaoMiRuleChecker : public DialogChecker {
public:
    EnumPreLoginCheckResult CheckingRoutine() override;
};

// The game's own rules when they are new to the player or have changed. No login uses this check yet.
class PrivateRuleChecker : public DialogChecker {
public:
    EnumPreLoginCheckResult CheckingRoutine() override;
    enum class Status { Settled = 0, FirstConsent = 1, Updated = 2 };
    static Status GetStatus();
};
