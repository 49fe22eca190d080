#include "activities/returning/attentionaccounts/AttentionPublicAccounts.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "app/platform/PublishHelper.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/device/Device.h"
#include "foundation/utils/preferences/OnceADay.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/items/ItemCards.h"

namespace AttentionAccounts {

// ---- the page ----

namespace {

class AttentionPublicAccountsView : public UIItem {
    void OnBind(Binder& node) override {
        node("mNodeTime", mTime)("mTitleLblTips", mTitle)("rwdNode", mRewards);
        node("mSignCodeNode/mSignInLblTips", mSignInTip)("mSignCodeNode/mSignInCodeLb", mSignInCode);
        node("mSignCodeNode/mCopyBtn", mCopyButton, &AttentionPublicAccountsView::OnCopy);
    }

    void OnInitializeComponent() override {
        mTime->SetGameActivity(mActivity);
        mActivity->PanelChanged.Subscribe({this, &AttentionPublicAccountsView::RefreshView}).AddTo(Disposables());
        RefreshView();
        mActivity->GetAttentionPanelData();
    }

    void RefreshView() {
        constexpr size_t maxRewards = 8;
        const bool isDone = mActivity->Status == 1;
        // "Your rewards have been sent.", "Follow our public account, and send it the..."
        mTitle->SetText(Lang::GetString(isDone ? 165625 : 165618));
        // "Thank you for following us.", "Your code:"
        mSignInTip->SetText(Lang::GetString(isDone ? 165624 : 165619));
        mCopyButton->SetActive(!isDone);
        mSignInCode->SetActive(!isDone);
        mSignInCode->SetText(mActivity->SignInCode);
        ItemPresenterInfoList rewards = mActivity->ShowDatas;
        rewards.resize(std::min(rewards.size(), maxRewards));
        mRewards->SetRewards(rewards, /*side=*/80);
    }

    void OnCopy() {
        Device::SetClipboard(mActivity->SignInCode);
        ToastOf(105078, mActivity->SignInCode);  // ""{0}" is copied."
        // "Your code was copied. Open our public account and paste it there."
        UIManager::CreateConfirmAlert(Lang::GetString(165622))->SetConentAlignment(TextAnchor::UpperLeft);
    }

    const Ref<ActivityAttentionPublicAccounts> mActivity = GetActivity<ActivityAttentionPublicAccounts>();
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledText> mTitle, mSignInTip, mSignInCode;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mCopyButton;
};

}  // namespace

// ---- the event ----

ACTIVITY_MAKER(ActivityAttentionPublicAccounts, AttentionPublicAccountsView)

bool ActivityAttentionPublicAccounts::CanShow() {
    const bool isForIt = PublishHelper::IsKEL_CN_Channel() ||
                         PublishHelper::ChannelId() == PublishChannelConstant::PUBLISH_KEL_DeveloperTest;
    return isForIt && !PublishHelper::IsKEL_ThirdChannel_Android_CN() && GameActivity::CanShow();
}

// "Send your code to our public account to get its..."
std::string ActivityAttentionPublicAccounts::GetTipStr() { return Lang::GetString(165621, LimitTimes); }

void ActivityAttentionPublicAccounts::AdjustOpenCountdown(std::string& format, int64_t&) {
    format = Lang::GetString(105806);  // "Ends in {0}"
}

void ActivityAttentionPublicAccounts::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    SwitchRedDot();
}

void ActivityAttentionPublicAccounts::GetAttentionPanelData() {
    const auto onPanel = [this](const SFSObject& reply) {
        reply.Take("status", Status).Take("capture", SignInCode).Take("limit_times", LimitTimes);
        if (reply.ContainsKey("reward")) ShowDatas = RewardItemFactory::CreateRewardItems(reply.GetSFSArray("reward"));
        PanelChanged.OnNext();
    };
    Request("attention.panel").Loading().Send({this, onPanel});
    SwitchRedDot();
}

// The first call of a day switches the red dot on, and the next one off: usually the login, and then the page.
void ActivityAttentionPublicAccounts::SwitchRedDot() {
    const std::string key = UserDefaultSecured::KeyForUserId("AttentionBubleKey");
    const bool isNewDay = !WasToday(key);
    BoolNotify().SetValue(isNewDay);
    if (isNewDay) KeepAsToday(key);
}

}  // namespace AttentionAccounts
