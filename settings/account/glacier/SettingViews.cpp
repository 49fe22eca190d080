#include "settings/account/glacier/SettingViews.h"

#include "app/platform/PlatformHelper.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/device/Device.h"
#include "settings/account/WebPicture.h"
#include "settings/account/glacier/AccountMessageHelper.h"
#include "settings/account/glacier/LoginViews.h"
#include "settings/account/glacier/LogoutViews.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/richtext/AsTyped.h"

namespace GlacierAccount {

namespace {

constexpr int32_t noGame = static_cast<int32_t>(EnumGlacierGame::None);

AccountMessageHelper::Answer TurnBackIfRefused(const Ref<StyledToggleButton>& toggle) {
    return {toggle, [toggle = toggle.Raw(), isOn = toggle->isOn()](bool isGood, const std::string&) {
                if (!isGood) toggle->Set(!isOn, /*sendCallback=*/false);
            }};
}

// ---- the publisher's games ----

class GAGameNodeItemView : public UIItem {
public:
    void Binding(const AccountHasBindInfo& info) {
        mInfo = info;
        const bool isGame = info.GameType != noGame;
        mGameName->SetText(AsTyped(info.Name));
        mGameConnect->SetActive(isGame && info.HasBind);
        mGameUnConnect->SetActive(isGame && !info.HasBind);
        mStartGameBtn->SetActive(isGame && !info.HasBind);
        ShowWebPicture(*this, mGameIcon, info.PicUrl);
    }

private:
    void OnBind(Binder& node) override {
        node("mGameIcon", mGameIcon)("Texts/mGameName", mGameName)("Texts/mGameConnect", mGameConnect);
        node("Texts/mGameUnConnect", mGameUnConnect);
        node("mStartGameBtn", mStartGameBtn, &GAGameNodeItemView::StartGameBtnClick);
    }

    void StartGameBtnClick() {
        const RuntimePlatform platform = Device::Facts().platform;
        // "Look for this game in your phone's store."
        if (platform == RuntimePlatform::Desktop) return Ui().CreateToast(Lang::GetString("glacier_setting_05"));
        const std::string& store = platform == RuntimePlatform::Android ? mInfo.StoreUrl : mInfo.StoreUrlIOS;
        if (!store.empty()) PlatformHelper::OpenURL(store);
    }

    AccountHasBindInfo mInfo;
    Ref<AdvancedImage> mGameIcon;
    Ref<StyledText> mGameName;
    Ref<Node> mGameConnect, mGameUnConnect, mStartGameBtn;
};

class GANewsNodeItemView : public UIItem {
public:
    void Binding(const AccountHasBindInfo& info) {
        mGameType = info.GameType;
        mGameName->SetText(AsTyped(info.Name));
        mSelectToggle->Set(info.MsgReceive, /*sendCallback=*/false);
        SetNewsItemLock();
    }
    void SetNewsItemLock() { mSelectToggle->SetInteractable(TempData().NewsSwitchToggle); }

private:
    void OnBind(Binder& node) override { node("mGameNamelb", mGameName)("mSelectToggle", mSelectToggle); }
    void OnInitializeComponent() override {
        const auto onChange = [this](const Ref<StyledToggleButton>& toggle) {
            AccountMessageHelper::SendReceiveNews(mGameType, toggle->isOn(), TurnBackIfRefused(toggle));
        };
        mSelectToggle->onValueChanged.AddListener({this, onChange});
    }

    int32_t mGameType = noGame;
    Ref<StyledText> mGameName;
    Ref<StyledToggleButton> mSelectToggle;
};

// Two tabs: the games, and what can be set.
class GASettingNodeView : public UIItem {
    void OnBind(Binder& node) override {
        node("mTopNode", mTopNode)("mCenterNode/mGameSCV", mGameSCV)("mCenterNode/mSettingSCV", mSettingSCV);
        node("mCenterNode/mGameSCV/Viewport/Content", mMyGameSCVContent);
        node("mCenterNode/mSettingSCV/Viewport/Content/mAccountNode/mAccountLb", mAccountLb);
        node("mCenterNode/mSettingSCV/Viewport/Content/mAccountNode/mRemoveGABtn", mRemoveGABtn,
             [] { Ui().CreatePopupView<GALogoutMainView>(); });
        node("mCenterNode/mSettingSCV/Viewport/Content/mNewsTipLb", mNewsTipLb);
        node("mCenterNode/mSettingSCV/Viewport/Content/mNewsSwitchNode/mNewsSwitchToggle", mNewsSwitchToggle);
        node("mCenterNode/mSettingSCV/Viewport/Content/mNewsNode", mNewsNode);
    }

    void OnInitializeComponent() override {
        const bool isPhone = SettingInfo().ShowCnTelephone;
        mAccountLb->SetText(AsTyped(SettingInfo().AccountName));
        // "Choose the games whose news we may send to...", "Choose the games whose news we may mail to you."
        mNewsTipLb->SetText(Lang::GetString(isPhone ? "glacier_setting_13" : "glacier_setting_08"));
        mRemoveGABtn->SetActive(isPhone);
        mTopNode->InitTabs({Lang::GetString("glacier_setting_games"), Lang::GetString("glacier_setting_settings")});
        mTopNode->onTabChanged.AddListener({this, &GASettingNodeView::ShowTab});
        ShowTab(0);
        mNewsSwitchToggle->Set(TempData().NewsSwitchToggle, /*sendCallback=*/false);
        mNewsSwitchToggle->onValueChanged.AddListener({this, &GASettingNodeView::OnNewsSwitchToggleChanged});
        RefreshBindInfo();
    }

    void ShowTab(int32_t tab) {
        mGameSCV->SetActive(tab == 0);
        mSettingSCV->SetActive(tab != 0);
    }

    void RefreshBindInfo() {
        std::vector<AccountHasBindInfo> games = TempData().AccountHasBindInfos;
        ShowItems<GAGameNodeItemView>(mMyGameSCVContent, games);
        std::erase_if(games, [](const AccountHasBindInfo& each) { return each.GameType == noGame; });
        ShowItems<GANewsNodeItemView>(mNewsNode, games);
    }

    void OnNewsSwitchToggleChanged(const Ref<StyledToggleButton>& toggle) {
        const auto turnBack = TurnBackIfRefused(toggle);
        const auto onReply = [this, isOn = toggle->isOn(), turnBack](bool isGood, const std::string& code) {
            if (isGood) TempData().NewsSwitchToggle = isOn;
            turnBack(isGood, code);
            for (const Ref<GANewsNodeItemView>& row : ItemsOf<GANewsNodeItemView>(mNewsNode)) row->SetNewsItemLock();
        };
        AccountMessageHelper::SendReceiveNewsSwitch(toggle->isOn(), {this, onReply});
    }

    Ref<StyledTabView> mTopNode;
    Ref<Node> mGameSCV, mSettingSCV, mMyGameSCVContent, mNewsNode, mRemoveGABtn;
    Ref<StyledText> mAccountLb, mNewsTipLb;
    Ref<StyledToggleButton> mNewsSwitchToggle;
};

// ---- the accounts that this device remembers ----

class GASwitchAccountItemView : public UIItem {
public:
    Callback<> OnRemoved;

    void Binding(const LocalAccountModel& model) {
        mAccountModel = model;
        mAccountLb->SetText(AsTyped(model.AccountName));
    }

private:
    void OnBind(Binder& node) override {
        node("mAccountLb", mAccountLb)("mSwitchBtn", &GASwitchAccountItemView::SwitchAccountBtnClick);
        node("mRemoveGABtn", &GASwitchAccountItemView::RemoveAccountBtnClick);
    }
    void SwitchAccountBtnClick() {
        SettingInfo().AccountUuid = mAccountModel.AccountUuid;
        SettingInfo().AccountName = mAccountModel.AccountName;
        Account().GALRBackToGame();
    }
    void RemoveAccountBtnClick() {
        const auto remove = [this, uuid = mAccountModel.AccountUuid] {
            Account().LocalAccountManager.RemoveLocalAccountData(uuid);
            OnRemoved();
        };
        Ui().CreateAlertView(Lang::GetString("glacier_account_67"), {this, remove});  // "This device forgets the..."
    }

    LocalAccountModel mAccountModel;
    Ref<StyledText> mAccountLb;
};

class GASwitchAccountNodeView : public UIItem {
    void OnBind(Binder& node) override {
        node("mSwitchSCV/Viewport/Content/mAccountNode", mAccountNode)("mTipLb", mTipLb);
        node("mLoginGABtn", [] { Ui().CreateBaseView<GALoginView>()->SetLoginListener(); });
    }
    void OnInitializeComponent() override { SetLocalAccountView(); }

    void SetLocalAccountView() {
        const std::vector<LocalAccountModel>& accounts = Account().LocalAccountManager.LocalAccountList();
        // "No account is known on this device.", "These accounts are known on this device."
        mTipLb->SetText(Lang::GetString(accounts.empty() ? "glacier_setting_12" : "glacier_setting_11"));
        ShowItems<GASwitchAccountItemView>(mAccountNode, accounts,
                                           [this](GASwitchAccountItemView& row, const LocalAccountModel& account) {
                                               row.Binding(account);
                                               row.OnRemoved = {this, &GASwitchAccountNodeView::SetLocalAccountView};
                                           });
    }

    Ref<Node> mAccountNode;
    Ref<StyledText> mTipLb;
};

}  // namespace

void GASettingView::OnBind(Binder& node) {
    node("mLoginedNode", mLoginedNode)("mLoginedNode/mLoginAccountLb", mLoginAccountLb)("mCenterNode", mCenterNode);
    node("mCloseBtn", [] { Account().Destroy(); });
}

void GASettingView::SetSettingViewInfo() {
    mLoginAccountLb->SetText(AsTyped(SettingInfo().AccountName));
    const auto onReply = [this](bool isGood, const std::string&) {
        if (isGood) AddSubitemToNode<GASettingNodeView>(mCenterNode);
    };
    AccountMessageHelper::SendGetAccountBindInfo({this, onReply});
}

void GASettingView::SetSwitchViewInfo() {
    mLoginedNode->SetActive(false);
    AddSubitemToNode<GASwitchAccountNodeView>(mCenterNode);
}

}  // namespace GlacierAccount
