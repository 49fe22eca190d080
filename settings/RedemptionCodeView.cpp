/*
 * Takes a typed code and sends it to the setting controller as one of two requests, depending on
 * the type given to Open.
 */
#include "settings/RedemptionCodeView.h"

#include "settings/SettingController.h"
#include "settings/SettingSystem.h"
#include "ui/ViewParts.h"

void RedemptionCodeView::Open(EnumCodeType type) {
    const Ref<RedemptionCodeView> view = UIManager::CreateActionBarView<RedemptionCodeView>();
    // The type arrives only after the view has been created, so the title, which depends on it, is
    // set here and not in OnCreateProvider.
    view->mCodeType = type;
    view->ActionProvider->SetTitle(type == EnumCodeType::enRedemptionCode ? Lang::GetString("redemption_code_text")
                                                                          : Lang::GetString(161030));  // "Flyer code"
}

void RedemptionCodeView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }

void RedemptionCodeView::OnBind(Binder& node) {
    node("InputView", mInput)("BtnExchange", &RedemptionCodeView::OnClickExchange);
}

void RedemptionCodeView::OnClickExchange() {
    SettingController& settings = Systems().Setting()->Controller;
    // The text goes on as typed, and the view neither waits for an answer nor closes itself.
    if (mCodeType == EnumCodeType::enRedemptionCode)
        settings.RequestExchangeCode(mInput->GetText());
    else
        settings.RequestRegionalSpreadingCode(mInput->GetText());
}
