/*
 * Fills the window of GASettingView, either with the account that is signed in or with the
 * accounts stored on this device. The first case asks the server before it builds anything in the
 * centre, because the page with the two tabs reads TempData() while it initializes. Toggles there
 * move first and ask afterwards, and a refusal moves them back without a new request. The second
 * case works from the local list alone, and a row that removes its account calls back into the
 * list, which then shows itself again.
 */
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

// Call this inside the change handler, when the toggle already has its new position, since that
// position is read here and not when the reply comes. Example: the player turns a toggle on, so
// isOn is true, and a refusal sets it to false again.
AccountMessageHelper::Answer TurnBackIfRefused(const Ref<StyledToggleButton>& toggle) {
    return {toggle, [toggle = toggle.Raw(), isOn = toggle->isOn()](bool isGood, const std::string&) {
                // With the callback, turning back would count as another change and send the
                // opposite request.
                if (!isGood) toggle->Set(!isOn, /*sendCallback=*/false);
            }};
}

// ---- the publisher's games ----

class GAGameNodeItemView : public UIItem {
public:
    // An entry that isn't a game shows only its name and picture. A game shows exactly one of the
    // two marks, and the store button goes with the mark for a game that isn't bound.
    void Binding(const AccountHasBindInfo& info) {
        // The row keeps its own copy, as OpenStore needs the store addresses long after this call.
        mGame = info;
        mGameName->SetText(AsTyped(info.Name));
        mBoundMark->SetActive(info.IsGame() && info.HasBind);
        mNotBoundMark->SetActive(info.IsGame() && !info.HasBind);
        mStoreButton->SetActive(info.IsGame() && !info.HasBind);
        ShowWebPicture(*this, mGameIcon, info.PicUrl);
    }

private:
    void OnBind(Binder& node) override {
        node("mGameIcon", mGameIcon)("Texts/mGameName", mGameName)("Texts/mGameConnect", mBoundMark);
        node("Texts/mGameUnConnect", mNotBoundMark);
        node("mStartGameBtn", mStoreButton, &GAGameNodeItemView::OpenStore);
    }

    void OpenStore() {
        const RuntimePlatform platform = Device::Facts().platform;
        // "Look for this game in your phone's store."
        if (platform == RuntimePlatform::Desktop) return Ui().CreateToast(Lang::GetString("glacier_setting_05"));
        // Every platform that gets here and isn't Android takes the iOS address. If the address is
        // empty, the button does nothing.
        const std::string& store = platform == RuntimePlatform::Android ? mGame.StoreUrl : mGame.StoreUrlIOS;
        if (!store.empty()) PlatformHelper::OpenURL(store);
    }

    AccountHasBindInfo mGame;
    Ref<AdvancedImage> mGameIcon;
    Ref<StyledText> mGameName;
    Ref<Node> mBoundMark, mNotBoundMark, mStoreButton;
};

// One game's news. Whether the toggle is on belongs to the game, but whether it can be pressed
// depends on the switch for all news.
class GANewsNodeItemView : public UIItem {
public:
    void Binding(const AccountHasBindInfo& info) {
        mGameType = info.GameType;
        mGameName->SetText(AsTyped(info.Name));
        // Filling the row is no choice of the player's, so it must not reach the listener that
        // sends SendReceiveNews.
        mNewsToggle->Set(info.MsgReceive, /*sendCallback=*/false);
        FollowNewsSwitch();
    }
    // Reads the confirmed state in TempData(), not the position of the big switch, which may still
    // wait for its reply. The toggle keeps its on or off position, so the choice for a game stays
    // visible while all news is off.
    void FollowNewsSwitch() { mNewsToggle->SetInteractable(TempData().NewsSwitchToggle); }

private:
    void OnBind(Binder& node) override { node("mGameNamelb", mGameName)("mSelectToggle", mNewsToggle); }
    void OnInitializeComponent() override {
        const auto onChange = [this](const Ref<StyledToggleButton>& toggle) {
            // mGameType is read at the time of the change, so a row that was bound again speaks
            // for the game it shows now.
            AccountMessageHelper::SendReceiveNews(mGameType, toggle->isOn(), TurnBackIfRefused(toggle));
        };
        mNewsToggle->onValueChanged.AddListener({this, onChange});
    }

    int32_t mGameType = 0;
    Ref<StyledText> mGameName;
    Ref<StyledToggleButton> mNewsToggle;
};

// Two tabs: the games, and what can be set.
class GASettingNodeView : public UIItem {
    void OnBind(Binder& node) override {
        node("mTopNode", mTabs)("mCenterNode/mGameSCV", mGamesPage)("mCenterNode/mSettingSCV", mSettingsPage);
        node("mCenterNode/mGameSCV/Viewport/Content", mGames);
        node("mCenterNode/mSettingSCV/Viewport/Content/mAccountNode/mAccountLb", mAccountName);
        node("mCenterNode/mSettingSCV/Viewport/Content/mAccountNode/mRemoveGABtn", mRemoveAccountButton,
             [] { Ui().CreatePopupView<GALogoutMainView>(); });
        node("mCenterNode/mSettingSCV/Viewport/Content/mNewsTipLb", mNewsTip);
        node("mCenterNode/mSettingSCV/Viewport/Content/mNewsSwitchNode/mNewsSwitchToggle", mNewsSwitchToggle);
        node("mCenterNode/mSettingSCV/Viewport/Content/mNewsNode", mNewsRows);
    }

    void OnInitializeComponent() override {
        // This one flag picks the wording of the news tip and decides whether the button for
        // removing the account is there at all.
        const bool isPhone = SettingInfo().ShowCnTelephone;
        mAccountName->SetText(AsTyped(SettingInfo().AccountName));
        // "Choose the games whose news we may send to...", "Choose the games whose news we may mail to you."
        mNewsTip->SetText(Lang::GetString(isPhone ? "glacier_setting_13" : "glacier_setting_08"));
        mRemoveAccountButton->SetActive(isPhone);
        mTabs->InitTabs({Lang::GetString("glacier_setting_games"), Lang::GetString("glacier_setting_settings")});
        mTabs->onTabChanged.AddListener({this, &GASettingNodeView::ShowTab});
        // Picks the page directly, so that just one of the two is visible before any tab has been
        // pressed.
        ShowTab(0);
        // The stored state goes in silently and before the listener is added, so opening the page
        // sends nothing.
        mNewsSwitchToggle->Set(TempData().NewsSwitchToggle, /*sendCallback=*/false);
        mNewsSwitchToggle->onValueChanged.AddListener({this, &GASettingNodeView::OnNewsSwitch});
        ShowGames();
    }

    void ShowTab(int32_t tab) {
        mGamesPage->SetActive(tab == 0);
        mSettingsPage->SetActive(tab != 0);
    }

    // The games tab gets all of AccountHasBindInfos, the news rows only what Games() returns. Both
    // must be in TempData() by now.
    void ShowGames() {
        ShowItems<GAGameNodeItemView>(mGames, TempData().AccountHasBindInfos);
        ShowItems<GANewsNodeItemView>(mNewsRows, TempData().Games());
    }

    // The new state counts only once the server has agreed. Example: the player turns news off and
    // the reply is good, so NewsSwitchToggle becomes false and the rows can't be pressed. If it is
    // refused, NewsSwitchToggle stays true, the switch goes back to on and the rows stay usable.
    void OnNewsSwitch(const Ref<StyledToggleButton>& toggle) {
        // Made before the request goes out, while the toggle still has the position that the
        // player gave it.
        const auto turnBack = TurnBackIfRefused(toggle);
        const auto onReply = [this, isOn = toggle->isOn(), turnBack](bool isGood, const std::string& code) {
            if (isGood) TempData().NewsSwitchToggle = isOn;
            turnBack(isGood, code);
            // Has to follow the change of NewsSwitchToggle above, because the rows read it from
            // there.
            for (const Ref<GANewsNodeItemView>& row : ItemsOf<GANewsNodeItemView>(mNewsRows)) row->FollowNewsSwitch();
        };
        AccountMessageHelper::SendReceiveNewsSwitch(toggle->isOn(), {this, onReply});
    }

    Ref<StyledTabView> mTabs;
    Ref<Node> mGamesPage, mSettingsPage, mGames, mNewsRows, mRemoveAccountButton;
    Ref<StyledText> mAccountName, mNewsTip;
    Ref<StyledToggleButton> mNewsSwitchToggle;
};

// ---- the accounts that this device remembers ----

class GASwitchAccountItemView : public UIItem {
public:
    // The list sets this when it binds the row. It is called after the account has left the local
    // list.
    Callback<> OnRemoved;

    void Binding(const LocalAccountModel& model) {
        mAccount = model;
        mAccountName->SetText(AsTyped(model.AccountName));
    }

private:
    void OnBind(Binder& node) override {
        node("mAccountLb", mAccountName)("mSwitchBtn", &GASwitchAccountItemView::OnSwitch);
        node("mRemoveGABtn", &GASwitchAccountItemView::OnRemove);
    }
    void OnSwitch() {
        // Both fields are set before GALRBackToGame, so whatever runs from there on finds the
        // chosen account.
        SettingInfo().AccountUuid = mAccount.AccountUuid;
        SettingInfo().AccountName = mAccount.AccountName;
        Account().GALRBackToGame();
    }
    void OnRemove() {
        // The uuid is copied when the button is pressed, so the alert removes the account it was
        // opened for, even if this row has been bound to another one by then.
        const auto remove = [this, uuid = mAccount.AccountUuid] {
            Account().LocalAccountManager.RemoveLocalAccountData(uuid);
            // The list reads the stored accounts again in here, so the removal must come first.
            OnRemoved();
        };
        Ui().CreateAlertView(Lang::GetString("glacier_account_67"), {this, remove});  // "This device forgets the..."
    }

    LocalAccountModel mAccount;
    Ref<StyledText> mAccountName;
};

class GASwitchAccountNodeView : public UIItem {
    void OnBind(Binder& node) override {
        node("mSwitchSCV/Viewport/Content/mAccountNode", mAccounts)("mTipLb", mTip);
        node("mLoginGABtn", [] { Ui().CreateBaseView<GALoginView>()->SetLoginListener(); });
    }
    void OnInitializeComponent() override { ShowAccounts(); }

    // Runs at the start and again after each removal. When the last account goes, the list is
    // empty and the tip changes with it.
    void ShowAccounts() {
        const std::vector<LocalAccountModel>& accounts = Account().LocalAccountManager.LocalAccountList();
        // "No account is known on this device.", "These accounts are known on this device."
        mTip->SetText(Lang::GetString(accounts.empty() ? "glacier_setting_12" : "glacier_setting_11"));
        // Rows need the way back to this list besides their account, hence a binding function of
        // its own.
        const auto bind = [this](GASwitchAccountItemView& row, const LocalAccountModel& account) {
            row.Binding(account);
            row.OnRemoved = {this, &GASwitchAccountNodeView::ShowAccounts};
        };
        ShowItems<GASwitchAccountItemView>(mAccounts, accounts, bind);
    }

    Ref<Node> mAccounts;
    Ref<StyledText> mTip;
};

}  // namespace

void GASettingView::OnBind(Binder& node) {
    node("mLoginedNode", mLoggedInPart)("mLoginedNode/mLoginAccountLb", mLoggedInName)("mCenterNode", mCenter);
    // Closing ends the whole Account(), not just this window.
    node("mCloseBtn", [] { Account().Destroy(); });
}

// The name appears at once, the tabs only after a good reply. If the request fails, the centre
// stays empty.
void GASettingView::SetSettingViewInfo() {
    mLoggedInName->SetText(AsTyped(SettingInfo().AccountName));
    const auto onReply = [this](bool isGood, const std::string&) {
        if (isGood) AddSubitemToNode<GASettingNodeView>(mCenter);
    };
    AccountMessageHelper::SendGetAccountBindInfo({this, onReply});
}

// Sends no request. The part with the signed-in name is hidden, as the list offers accounts to
// choose from.
void GASettingView::SetSwitchViewInfo() {
    mLoggedInPart->SetActive(false);
    AddSubitemToNode<GASwitchAccountNodeView>(mCenter);
}

}  // namespace GlacierAccount
