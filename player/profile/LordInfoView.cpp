/*
 * Builds two forms of a lord's page. The first fills one scrolled column with the player's own
 * card, his planes and his strongest heroes, and switches can leave out the last two. The second
 * shows one player, found by uid or by map location. His own model is shown at once, another's
 * comes with the answer to a request, and both ways end in ShowPlayer. That keeps the model which
 * RefreshView draws and the button handlers read at the tap, so ShowPlayer has to run before
 * either has anything to work on.
 */
#include "player/profile/LordInfoView.h"

#include "airforce/core/AirforceSystem.h"
#include "airforce/views/PlaneItems.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "player/decorations/LordIndividuationCtrl.h"
#include "player/decorations/views/LordIndividuationView.h"
#include "player/friends/FriendController.h"
#include "player/profession/talents/LordTalentEffectProvider.h"
#include "player/profile/PlayerActions.h"
#include "player/profile/PlayerInfoPanel.h"
#include "player/profile/RoleInfoView.h"
#include "player/ranks/RankSystem.h"
#include "settings/SettingView.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

namespace {

// His planes, one at a time.
class GeneralAirplanePanel : public UIItem {
    void OnBind(Binder& node) override {
        // The arrows ask for the neighbouring index without checking it, since ShowPlane ignores
        // an index outside the list.
        node("Plane/mSprPre", mPreviousArrow, [this] { ShowPlane(mIndex - 1); });
        node("Plane/mSprNext", mNextArrow, [this] { ShowPlane(mIndex + 1); });
        node("Plane/BtnAirplane", mPlaneArea, &GeneralAirplanePanel::OnClickAirplane);
        node("mBtnOpen", mOpenButton, &GeneralAirplanePanel::OnClickAirplane);
        node("DisplayLabel", mPlaneText);
    }

    void OnInitializeComponent() override {
        // Taken once here. The arrows and the details tap then index this same list, so mIndex
        // stays valid for as long as nothing else changes it.
        mPlanes = Systems().Airforce()->AirplaneCtl().GetAirplanes();
        mOpenButton->SetActive(IsUnlocked() && !mPlanes.empty());
        // While planes are locked this line stays in place: ShowPlane tests IsUnlocked too, and
        // writes the power only when they are open.
        if (!IsUnlocked())
            mPlaneText->SetText(Lang::GetString("artsmonster_levels_open_desc5",  // "Opens at Command Centre level {0}"
                                                Unlocks().GetNewUnlockLevel(EnumUnlockType::FJSD)));
        // Starts with the last plane. The cast comes before the subtraction so that an empty list
        // gives -1, which ShowPlane refuses, leaving mIndex at -1.
        ShowPlane(static_cast<int32_t>(mPlanes.size()) - 1);
    }

    static bool IsUnlocked(bool showTips = false) {
        return Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::FJSD, showTips);
    }

    void ShowPlane(int32_t index) {
        if (index < 0 || index >= std::ssize(mPlanes)) return;
        mIndex = index;
        const Ref<AirplaneInfo>& plane = mPlanes[index];
        if (IsUnlocked())
            mPlaneText->SetText(
                Format("{0}\n{1:N0}", Lang::GetString("airforce_power_text"), plane->SyncInfo.AirplanePower.Value()));
        // With three planes the panel opens at index 2: the previous arrow shows, and the next one
        // is hidden because 2 + 1 is not below 3.
        mPreviousArrow->SetActive(index > 0);
        mNextArrow->SetActive(index + 1 < std::ssize(mPlanes));
        // One model item is made for the first plane and updated for the later ones. Adding one
        // each time would pile them up in the plane area.
        if (!mPlane) mPlane = AddSubitemToNode<AirplaneModel_0>(mPlaneArea);
        if (mPlane) mPlane->UpdateView(plane);
    }

    void OnClickAirplane() {
        // The tap is where a locked player gets his tip, hence showTips. The index test keeps
        // mPlanes from being read at -1 when he has no plane.
        if (IsUnlocked(/*showTips=*/true) && mIndex >= 0)
            Systems().Airforce()->UIController.OpenAirplaneAttributesView(mPlanes[mIndex], EnumShowAttrType::All);
    }

    RefList<AirplaneInfo> mPlanes;
    int32_t mIndex = -1;
    Ref<AirplaneModel_0> mPlane;
    Ref<Node> mPreviousArrow, mNextArrow, mPlaneArea, mOpenButton;
    Ref<StyledText> mPlaneText;
};

// Asks for the player's strongest heroes when the item is set up, and fills the list only when the
// callback runs.
class GeneralHeroCardPanel : public UIItem {
    void OnBind(Binder& node) override { node("HeroCardList", mHeroes); }
    void OnInitializeComponent() override {
        Systems().Player()->SearchDataProvider.RequestSelfStrongsetHeroInfo(
            {this, &GeneralHeroCardPanel::GetPowerfulHerosInfo});
    }
    // Shows those that the server has told, or else the strongest that the client knows of.
    void GetPowerfulHerosInfo(const SearchDataProvider::Heroes& told) {
        ShowHeroCards(*this, mHeroes, told.empty() ? OwnHeroes().GetStrongestHeroes(4) : told);
    }

    Ref<Node> mHeroes;
};

}  // namespace

// ---- his own ----

void LordInfoView::Open() {
    UIManager::CreateActionBarView<LordInfoView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void LordInfoView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_SETTING_NORMALBG_MUTEX, Lang::GetString("commander_info"));
}

void LordInfoView::OnCLickedSettingItem() { SettingView::Open(); }

void LordInfoView::OnBind(Binder& node) {
    node("mScrollLayer/Viewport/Content", mContent)("mBtnLordTalent/mRedPoint", mRedDot);
    node("mBtnLordTalent", [] { Systems().Player()->ShowLordTalentMainView(); });
}

void LordInfoView::OnInitializeComponent() {
    const ItemSwitchModel& switches = Tuning().Switch.ItemSwitch;
    // The card has to go in first: AddTo empties mContent before adding it, and would take away
    // planes or heroes added earlier. Skin 0 makes the card fall back on the decoration that he
    // wears.
    PlayerInfoPanel::AddTo(*this, mContent)->SetData(&Me(), /*valueClickEnable=*/true, /*skinId=*/0);
    if (!switches.TowerDefence_HideAirforceSwitch) AddSubitemToNode<GeneralAirplanePanel>(mContent);
    if (!switches.TowerDefence_HideHeroSwitch) AddSubitemToNode<GeneralHeroCardPanel>(mContent);
    UpdateRedPoint();
}

void LordInfoView::OnResume() {
    UIActionBarBaseView::OnResume();
    // Checked again on every return to the page, because the talents opened from its button may
    // have changed whether the dot is due.
    UpdateRedPoint();
}

void LordInfoView::UpdateRedPoint() {
    mRedDot->SetHasDigital(Systems().Player()->LordTalentEffectProvider.CanShowLordTalentRedTip());
}

// ---- anybody's ----

void LordInfoView_V2::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }

void LordInfoView_V2::OnBind(Binder& node) {
    node("Middle", mFigure)("PlayerPanel", mPlayerPanel)("BottomBtn", mButtons);
    // These handlers hold the view, not a player, so after another SetData they act on whoever
    // ShowPlayer stored last.
    node("BottomBtn/mBtnDetail",
         [this] { Systems().Player()->ShowRoleInfoView(Lang::GetString(Lang::Commander), mPlayerModel->Uid); });
    node("BottomBtn/mBtnRank", [] { Systems().Rank()->ShowRankView(); });
    node("BottomBtn/mBtnIndividuation", [] { LordIndividuationView::Open(); });
    node("BottomBtn/mBtnSetting", [] { SettingView::Open(); });
    // Both alliance buttons do the same thing. PlayerActions chooses between showing and inviting,
    // and RefreshView shows just one of the two.
    node("BottomBtn/mBtnAllianceInvite", [this] { PlayerActions::ShowAllianceOrInvite(*mPlayerModel); });
    node("BottomBtn/mBtnAlliance", [this] { PlayerActions::ShowAllianceOrInvite(*mPlayerModel); });
    node("BottomBtn/mBtnFriend", [this] { PlayerActions::AddFriend(*mPlayerModel); });
    node("BottomBtn/mBtnChat", [this] { PlayerActions::OpenChat(*mPlayerModel); });
}

// A change of decorations redraws the whole page. It may come before a player is known, which the
// first test in RefreshView allows for.
void LordInfoView_V2::OnInitializeComponent() {
    Systems()
        .Player()
        ->LordIndividuationCtrl.RefreshLordIndividuation.Subscribe({this, &LordInfoView_V2::RefreshView})
        .AddTo(Disposables());
}

void LordInfoView_V2::SetTitle(const std::string& title) {
    ActionProvider->SetTitle(PlayerPageTitle(title), TextStyleEnum::Grande_Title_Large_);
}

void LordInfoView_V2::SetData(const std::string& title, const std::string& playerUid) {
    PlayerSystem& system = *Systems().Player();
    // Set before the model is there, so that the bar has its title while a request is still under
    // way.
    SetTitle(title);
    if (playerUid.empty() || playerUid == system.PlayerInfo.Uid) return ShowPlayer(&system.PlayerInfo);
    system.SearchDataProvider.RequestPlayerInfo(playerUid,
                                                SearchDataProvider::OnPlayer(this, &LordInfoView_V2::ShowPlayer));
}

// Here the uid isn't known beforehand, so even the player's own location goes through a request.
// ShowPlayer then recognises him by his uid.
void LordInfoView_V2::SetData(const std::string& title, int64_t locationId) {
    SetTitle(title);
    Systems().Player()->SearchDataProvider.RequestPlayerInfoByLocationId(locationId,
                                                                         {this, &LordInfoView_V2::ShowPlayer});
}

void LordInfoView_V2::ShowPlayer(const Ref<PlayerModel>& player, const Heroes&, const Heroes&) {
    mPlayerModel = player;
    // Another player's name takes the place of the title passed in, while his own page keeps that
    // title. The two hero lists belong to the callback's signature and aren't used.
    if (player->Uid != Me().Uid) SetTitle(AsTyped(player->Name.Value()));
    RefreshView();
}

void LordInfoView_V2::RefreshView() {
    if (!mPlayerModel) return;
    PlayerSystem& system = *Systems().Player();
    const PlayerModel& player = *mPlayerModel;
    // This runs again for each new player and each change of decorations, so the old card has to
    // go before a new one is added.
    RemoveSubitemsFromNode(mPlayerPanel);
    AddSubitemToNode<PlayerInfoPanel_V2>(mPlayerPanel)->SetData(mPlayerModel, /*valueClickEnable=*/false, /*skinId=*/0);
    mFigure->ShowLord(player, player.RoleImage.Value());

    const bool isOwn = player.Uid == system.PlayerInfo.Uid;
    // Somebody on the blacklist gets the friend button as well. The tap then ends in the blacklist
    // message of PlayerActions::AddFriend instead of a request.
    const bool isStranger =
        player.FriendType == EnumPlayerFriendType::Stranger || player.FriendType == EnumPlayerFriendType::BlackList;
    // For a stranger without an alliance this leaves invite, friend and chat, provided that the
    // friend feature is on. On his own page it leaves rank and settings, and individuation if
    // there are images.
    const std::pair<const char*, bool> buttons[] = {
        {"mBtnRank", isOwn},
        {"mBtnIndividuation", isOwn && system.LordIndividuationCtrl.HasImages()},
        {"mBtnSetting", isOwn},
        {"mBtnAllianceInvite", !isOwn && !player.IsInAlliance()},
        {"mBtnAlliance", !isOwn && player.IsInAlliance()},
        {"mBtnFriend", !isOwn && system.FriendCtrl.mProvider.mEnabled && isStranger},
        {"mBtnChat", !isOwn},
    };
    for (auto [name, isShown] : buttons) mButtons->Find(name)->SetActive(isShown);
    mButtons->SetActive(true);
}
