#include "settings/rating/RateAppTipView.h"

#include "app/platform/PlatformHelper.h"
#include "engine/anim/ClipPlayer.h"
#include "login/session/AccountCommands.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"

namespace {
constexpr int32_t rateButton = 1;  // the server wants the number of the pressed button, and there is only this one
}

Ref<RateAppTipView> RateAppTipView::Open(EnumScoreType type, Callback<SFSObject> onRated, bool isChurnActEnter) {
    Ref<RateAppTipView> body = OpenAlert<RateAppTipView>();
    body->mOnRated = std::move(onRated);
    body->SetUIData(type, isChurnActEnter);
    return body;
}

void RateAppTipView::OnBind(Binder& node) {
    node("m_mainNode", mAnimation);
    node("m_mainNode/mIconNode/mIconSpr", mIcon);
    node("m_mainNode/m_txtNode/mPanel/m_contentText", mContentText);
    node("m_mainNode/m_txtNode/mBtnConfirm", mConfirmButton, &RateAppTipView::OnClickForRating);
}

void RateAppTipView::SetUIData(EnumScoreType type, bool isChurnActEnter) {
    mTriggerType = type;
    mIsChurnActEnter = isChurnActEnter;
    mAnimation->Play("PlotViewCCB_Anm_L");
    mIcon->SetLocalScale({-1, 1, 1});  // mirrored, though the star that stands there now looks the same
    // "Welcome back, Commander! Your city has been waiting for you."
    mContentText->SetText(Lang::GetString(isChurnActEnter ? "churnpushQuest01" : "score_tips"));
    mConfirmButton->SetButtonText(Lang::GetString(isChurnActEnter ? "108525" : "no_problem"));  // "Go"
    if (isChurnActEnter) mConfirmButton->SetStyle(ButtonStyleEnum::LargeButtonNormalBlue);
}

void RateAppTipView::OnClickForRating() {
    if (mIsChurnActEnter) return mOnRated(nullptr);
    PlatformHelper::OpenAppInMarket(Systems().Session()->LoginSessioner().DownloadUrl);
    Make<EvaluationCmd>(static_cast<int32_t>(mTriggerType), rateButton)->Send(mOnRated);
    CloseAlert();
}
