#pragma once
// Checks between the login and the game: consents, and the state of the account. Also reads tables ahead while the
// player has to wait anyway.

#include "app/KelBaseSystem.h"

class LoginSystem;

enum class EnumPreLoginCheckResult { Pending = 0, Passed = 1, Failed = 2 };

class IPreLoginChecker : public Counted {
public:
    virtual EnumPreLoginCheckResult CheckingRoutine() = 0;  // asked each frame until it has passed
};

class PreLoginCheckerController : public KelSystemController<LoginSystem> {
public:
    using KelSystemController::KelSystemController;

    void RegisterChecker(Ref<IPreLoginChecker> checker) { mCheckers.push_back(std::move(checker)); }
    EnumPreLoginCheckResult CheckingRoutine();  // of the first one that hasn't passed

protected:
    void OnLoaded() override;

private:
    std::vector<Ref<IPreLoginChecker>> mCheckers;
};

namespace DBConfigLoader {
void PreLoadInSplashInNextFrame();  // while a notice is shown for some seconds
void PreLoadDbWhenIdle();           // the next tables, for a fiftieth of a second
std::string DumpPreLoadInfo();      // how far it is, for reports
}  // namespace DBConfigLoader
