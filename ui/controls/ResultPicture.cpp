/*
 * Builds the picture's id from the outcome and the language's abbreviation.
 */
#include "ui/controls/ResultPicture.h"

#include "app/localization/LocalizationService.h"
#include "ui/controls/ControlBizRegister.h"

std::string ResultPicture(bool won) {
    const std::string sign = won ? "Rts_Victory_" : "Rts_Failure_";
    const std::string translated = sign + LocalizationService::Instance().CurrentLanguageAbbr();
    const Ptr<IUIHotImageBiz> pictures = ControlBizRegister::HotImageBiz();
    // Without a registered HotImageBiz nothing can be looked up, so English is taken.
    return pictures && pictures->Exists(translated) ? translated : sign + "en";
}
