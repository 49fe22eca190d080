#pragma once
// What the connection shows the player. The windows listen here; without them nothing is shown.

#include <map>
#include <string>

#include "engine/core/SafeAction.h"

struct CommandPrompts {
    static CommandPrompts& Instance();

    SafeAction<> ShowWaitInterface;  // until it is hidden
    SafeAction<> HideWaitInterface;
    SafeAction<std::string> CreateToast;
    SafeAction<std::string, Callback<>> CreateConfirmAlert;  // one button; the callback runs once the alert is gone
    SafeAction<> OfferGold;                                  // he has too little
    // By error code: fills the values that only a feature knows into the code's text.
    std::map<std::string, Function<std::string, std::string>> ErrorTexts;
};
