/*
 * Fills one alert with either of two texts, and lets the mode that ShowQuestion stores decide what
 * the button does later: hand control straight back to the caller, or open the store and report
 * the reason to the server.
 */
#include "settings/rating/RateAppTipView.h"

#include "app/platform/PlatformHelper.h"
#include "engine/anim/ClipPlayer.h"
#include "login/session/SessionSystem.h"
#include "settings/SettingController.h"
#include "settings/SettingSystem.h"
#include "ui/ViewParts.h"

Ref<RateAppTipView> RateAppTipView::Open(EnumScoreType reason, Callback<SFSObject> onRated, bool isWelcome) {
    Ref<RateAppTipView> body = OpenAlert<RateAppTipView>();
    body->mOnRated = std::move(onRated);
    body->ShowQuestion(reason, isWelcome);
    return body;
}

void RateAppTipView::OnBind(Binder& node) {
    node("m_mainNode", mAnimation);
    node("m_mainNode/mIconNode/mIconSpr", mIcon);
    node("m_mainNode/m_txtNode/mPanel/m_contentText", mQuestion);
    node("m_mainNode/m_txtNode/mBtnConfirm", mConfirmButton, &RateAppTipView::OnClickForRating);
}

void RateAppTipView::ShowQuestion(EnumScoreType reason, bool isWelcome) {
    mReason = reason;
    mIsWelcome = isWelcome;
    mAnimation->Play("PlotViewCCB_Anm_L");
    mIcon->SetLocalScale({-1, 1, 1});  // mirrored, though the star that stands there now looks the same
    // "Welcome back, Commander! Your city has been waiting for you."
    mQuestion->SetText(Lang::GetString(isWelcome ? "churnpushQuest01" : "score_tips"));
    mConfirmButton->SetButtonText(Lang::GetString(isWelcome ? "108525" : "no_problem"));  // "Go"
    if (isWelcome) mConfirmButton->SetStyle(ButtonStyleEnum::LargeButtonNormalBlue);
}

void RateAppTipView::OnClickForRating() {
    // Returning here keeps the alert open and sends nothing, so the callback decides what follows.
    if (mIsWelcome) return mOnRated(nullptr);
    PlatformHelper::OpenAppInMarket(Systems().Session()->LoginSessioner().DownloadUrl);
    // Sent on the press: whether he really rates isn't known here. The callback goes along with
    // the request, so the reply can reach it after CloseAlert.
    Systems().Setting()->Controller.SendRating(mReason, mOnRated);
    CloseAlert();
}
