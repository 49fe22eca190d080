/*
 * Looks up which kind of visit the user is on and, if it rules the action out, shows one alert and
 * returns true.
 */
#include "login/session/AwayRefusals.h"

#include "app/localization/Lang.h"
#include "login/session/SessionSystem.h"
#include "ui/core/UIManager.h"

namespace {

bool TellIf(bool isAway) {
    if (isAway) UIManager::CreateConfirmAlert(Lang::GetString("E17003"));  // "This works only in your own kingdom."
    return isAway;
}

}  // namespace

bool IsRefusedOnOtherServers() { return TellIf(User().IsInAnyCrossServerState()); }
bool IsRefusedInSinglePVP() { return TellIf(User().IsSinglePVP()); }
