/*
 * Shows the accounts to which the game is bound and offers the ways on: bind, switch, begin anew
 * or move by code. OnInitializeComponent decides once which parts are visible, then subscribes to
 * the user id of each usable platform. A change there runs ShowAccounts, which refreshes the
 * publisher's part and builds the rows again. So what is bound or freed on the page opened from
 * here is already up to date when the player comes back.
 */
#include "settings/account/AccountBindView.h"

#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "config/types/GuideTarget.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/session/AwayRefusals.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/GlacierAccountUrlModel.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindDataProvider.h"
#include "settings/account/AccountBindHandler.h"
#include "settings/account/AccountBindNextView.h"
#include "settings/account/GlacierImplV2.h"
#include "settings/account/MigrateView.h"
#include "settings/account/PlayerBirthdayInfo.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace {

// A platform and the player's name there, or a piece of advice.
class PlatformBindStatusCell : public UIItem {
public:
    void Binding(const Ref<AccountBindData>& account) {
        SetTexts(BindAccountSpec::GetBindPlatformName(account->Platform), StatusOf(*account));
    }
    // Binding doesn't undo the hidden background and the green text, so one cell serves either for
    // an account or for a tip.
    void ShowTip(int32_t nameKey, int32_t tipKey) {
        SetTexts(Lang::GetString(nameKey), Lang::GetString(tipKey));
        mBackground->SetEnabled(false);
        for (const Ref<StyledText>& label : {mPlatformName, mBindStatus})
            label->SetStyle(TextStyleEnum::KEL_Green_W4_Normal_);
    }

private:
    void OnBind(Binder& node) override {
        node("", mBackground)("mPlatformName", mPlatformName)("mBindStatus", mBindStatus);
    }
    // The name is looked at only once the account is known to be bound. A bound account can lack a
    // name, and then the row says "Bound" instead of staying blank.
    static std::string StatusOf(const AccountBindData& account) {
        if (!account.IsBound()) return Lang::GetString(105230);                // "Not bound"
        if (account.PlatformUserName.empty()) return Lang::GetString(105295);  // "Bound"
        return AsTyped(account.PlatformUserName);
    }
    void SetTexts(const std::string& name, const std::string& status) {
        // A name that already has a colon of either kind keeps it and gets no second one. "Safety"
        // becomes "Safety:", or "Safety：" in Chinese. The wide colon takes several bytes in UTF-8,
        // so it is searched for as a string and not as a single char.
        const bool hasColon = name.find(':') != std::string::npos || name.find("：") != std::string::npos;
        const char* colon = LocalizationService::Instance().IsChinese() ? "：" : ":";
        mPlatformName->SetText(hasColon ? name : name + colon);
        mBindStatus->SetText(status);
    }

    Ref<AdvancedImage> mBackground;
    Ref<StyledText> mPlatformName, mBindStatus;
};

}  // namespace

// The publisher's account: he gets a reward for binding it, and manages it in windows of its own.
class PlayerAccountBindView : public UIItem {
public:
    // The stored flag remembers a binding after it has ended. Bind Facebook and free it again:
    // IsBoundAccount() is false, but the flag still makes everBound true, and the reward stays
    // hidden. Nothing here clears the flag. It is written only when this view is refreshed while
    // an account is bound, which is why ShowAccounts calls this at each change.
    void RefreshView() {
        // Once any account was bound, the reward isn't offered any more. Our game server still mails it when he first
        // binds one of the publisher's.
        constexpr const char* everBoundKey = "account_bind_flag";
        const bool everBound =
            UserDefaultSecured::GetBoolForKeyWithUserId(everBoundKey) || BoundAccounts().IsBoundAccount();
        mReward->SetActive(!everBound && !Systems().Player()->GlacierAccountUrlModel.Rewards.empty());
        if (everBound) {
            UserDefaultSecured::SetBoolForKeyWithUserId(everBoundKey, true);
            UserDefaultSecured::Flush();
        }
        // This asks for the publisher's account alone, while the reward depends on the others too.
        // With only Facebook bound, the reward is gone but the log-in button is still there.
        // Exactly one of the two buttons is active.
        const bool isBound = BoundAccounts().IsBound(EnumBindPlatform::Glacier);
        mLogInButton->SetActive(!isBound);
        mSettingsButton->SetActive(isBound);
    }

private:
    void OnBind(Binder& node) override {
        node("Reward", mReward);
        node("BtnBind", mLogInButton, [] { ShowAccount(EnumGAOpenOperation::LoginAccount); });
        node("BtnSetting", mSettingsButton, [] { ShowAccount(EnumGAOpenOperation::SettingAccount); });
    }
    void OnInitializeComponent() override {
        constexpr float side = 72;
        // The cards are filled once, and RefreshView merely shows or hides the row. Rewards that
        // change later don't reach an open page.
        mReward->SetRewards(Systems().Player()->GlacierAccountUrlModel.Rewards, side);
    }
    static void ShowAccount(EnumGAOpenOperation operation) {
        if (!IsRefusedOnOtherServers()) Systems().Setting()->Glacier->ShowAccountView(operation);
    }

    Ref<RewardCardRow> mReward;
    Ref<Node> mLogInButton, mSettingsButton;
};

Ref<AccountBindView> AccountBindView::Open() { return UIManager::CreateActionBarView<AccountBindView>(); }

void AccountBindView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(105258));  // "Bind an account"
}

void AccountBindView::OnBind(Binder& node) {
    node("BirthdayInfoNode", mBirthday)("AccountStatusLayout", mAccounts);
    node("AccountBindNode", mPublisherAccount)("mBtnNode", mButtons);
    // This button and the next open the same page in its two modes. The mode given here decides
    // whether a press there binds or leads to another game.
    node("mBtnNode/m_bindBtn", mBindButton, [] { AccountBindNextView::Open(EnumAccountOperationType::BindAccount); });
    node("mBtnNode/m_changeBtn", [] { AccountBindNextView::Open(EnumAccountOperationType::SwitchAccount); });
    node("mBtnNode/m_newBtn", [] { Systems().Setting()->AccountBindHandler.DoStartWithNewAccount(); });
    node("mBtnNode/m_migrateBtn", mMigrateButton, &MigrateView::Open);
    node("mBtnNode/m_rightManagerBtn", mPermissionsButton, [] { GameHelpSpec::ShowSingleFAQByPublicId("790"); });
}

void AccountBindView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mBindButton, {Idientify_Index_Enum::Accountbindview_3150500});
}

void AccountBindView::OnInitializeComponent() {
    const PlayerSystem& player = *Systems().Player();
    const ItemSwitchModel& switches = player.DataConfig.Switch.ItemSwitch;
    const bool hasPublisher = player.GlacierAccountUrlModel.Switch;
    const bool isStoreBuild = PublishHelper::IsKEL_ThirdChannel_Android_CN();  // there the store has the accounts
    if (isStoreBuild) ActionProvider->SetTitle(Lang::GetString(165533));       // "Account"
    // A store build loses all the buttons below, so the conditions for the single buttons further
    // down matter only in the other builds.
    mButtons->SetActive(!isStoreBuild);
    mPublisherAccount->SetActive(hasPublisher && !isStoreBuild);
    // The rows are hidden only in a store build without the publisher's accounts. A store build
    // with them shows the rows, but neither the buttons nor the publisher's part.
    mAccounts->SetActive(hasPublisher || !isStoreBuild);
    mPermissionsButton->SetActive(hasPublisher && PublishHelper::IsKEL_CN_Channel());
    // GlobalJpSwitch is needed in each case. Beyond it, one of two reasons is enough: codes may be
    // used now, or this player already has a migrate status. So a player with a status keeps the
    // button even while MigrateCodeUseSwitch is off.
    mMigrateButton->SetActive(switches.GlobalJpSwitch &&
                              (switches.MigrateCodeUseSwitch ||
                               Systems().Session()->LoginSessioner().MigrateStatus != MigrateStatusCode::None));
    // Each platform is observed by itself, so one change builds the whole list again. The
    // subscriptions go into the view's Disposables(), as their callback needs the view.
    for (const Ref<AccountBindData>& account : BoundAccounts().GetUsableBindPlatformList())
        account->PlatformUserId.ObserveChange().Subscribe({this, &AccountBindView::ShowAccounts}).AddTo(Disposables());
    ShowAccounts();
}

void AccountBindView::ShowAccounts() {
    mPublisherAccount->RefreshView();
    // Without this, each change of an account would add another full set of rows below the old
    // ones.
    RemoveSubitemsFromNode(mAccounts);
    for (const Ref<AccountBindData>& account : BoundAccounts().GetUsableBindPlatformList())
        AddSubitemToNode<PlatformBindStatusCell>(mAccounts)->Binding(account);
    // The tips follow the platforms. A bound game gets one row of comfort, an unbound one gets the
    // warning and the advice, so the list has one row more while nothing is bound.
    if (BoundAccounts().IsBoundAccount()) {
        // "Safety", "Your city is safe: you find it again on any..."
        AddSubitemToNode<PlatformBindStatusCell>(mAccounts)->ShowTip(105255, 105256);
    } else {
        // "Safety", "Your city lives on this device alone."
        AddSubitemToNode<PlatformBindStatusCell>(mAccounts)->ShowTip(105255, 103748);
        // "Advice", "Bind an account"
        AddSubitemToNode<PlatformBindStatusCell>(mAccounts)->ShowTip(105257, 105258);
    }
}

void AccountBindView::AddBirthdayGuideHand() { mBirthday->AddBirthdayGuideHand(); }
