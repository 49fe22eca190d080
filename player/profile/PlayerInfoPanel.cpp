/*
 * Fills the player card, in a full form and in a reduced one that lacks the figures, the rank and
 * most of the buttons. OnBind finds the nodes for the form in use, then SetData picks the model,
 * dresses the card in a skin and shows each part. Values that can change, such as name, stamina
 * and power, are subscribed to and redraw themselves until the card's Disposables end. The tap
 * handlers work on the model and the flags that SetData left behind, so it has to run before a tap
 * can mean anything.
 */
#include "player/profile/PlayerInfoPanel.h"

#include "activities/battles/militaryrank/MilitaryRanks.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "alliance/core/AllianceModel.h"
#include "app/localization/LocalizationService.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/ItemSystem.h"
#include "engine/device/Device.h"
#include "engine/text/Parse.h"
#include "engine/ui/layout/Layout.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/controllers/PlayerInfoDataHandler.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/friends/FriendController.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profile/ChangePlayerName.h"
#include "player/profile/PlayerActions.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/BarFill.h"
#include "ui/core/UIButton.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/kingdom/WorldMapCrossArenaController.h"

namespace {

// The value's parent is the whole row, so its label goes with it and no empty line is left.
void ShowRowOf(Ptr<StyledText> value, bool isShown) { value->GetNode()->Parent()->SetActive(isShown); }

// Only these two decorations have pictures for the card.
Ptr<const IndividuationConfigLine> PicturesOfSkin(int32_t skinId) {
    return skinId == 7001 || skinId == 7002 ? IndividuationConfig::GetDataById(skinId) : nullptr;
}

}  // namespace

// Set in the constructor because OnBind already branches on it. The reduced form never binds the
// nodes of BindFullForm, so any use of those has to stay behind a test of mIsReduced.
PlayerInfoPanel_V2::PlayerInfoPanel_V2() { mIsReduced = true; }

Ref<PlayerInfoPanel> PlayerInfoPanel::AddTo(UIContainer& host, Ptr<Node> node) {
    // Clears the node first, so calling this again replaces the card instead of adding a second.
    // Anything else added to that node as a subitem goes as well.
    host.RemoveSubitemsFromNode(node);
    if (Tuning().Switch.ClientSwitches.TowerDefence_UseNewPlayerInfoPanel)
        return host.AddSubitemToNode<PlayerInfoPanel_V2>(node);
    return host.AddSubitemToNode<PlayerInfoPanel>(node);
}

void PlayerInfoPanel::OnBind(Binder& node) {
    node("BG", mBackground)("Atumn", mOrnament)("Body/Head/mHeadFrame", mHeadFrame);
    node("Body/Head/PlayerHead", mPlayerHead, [this] { Systems().Player()->ShowUploadView(mPlayerModel); });
    // The name can be tapped on any card, so the flag is read at the tap, and OnClickRename checks
    // that the card is his own. The pen needs no flag here, since SetData decides whether it is
    // shown.
    node("TitleNode/m_nameTxt", mName, [this] {
        if (mValueClickEnable) OnClickRename();
    });
    node("TitleNode/m_nameSpr", mPen, &PlayerInfoPanel::OnClickRename);
    node("TitleNode/m_nameSprCopy", &PlayerInfoPanel::OnClickCopy);
    node("TitleNode/m_nameSprBlackFriend", mBlackListButton, &PlayerInfoPanel::OnClickBlackList);
    node("Body/Rows", mRows)("Body/Rows/m_panelAlliance/Value", mAlliance);
    node("Body/Rows/m_panelServer/Value", mServer);
    node("ProgressNode", mBars)("ProgressNode/StamineBar/Text", mStamina);
    node("ProgressNode/StamineBar", mStaminaBar);
    node("ProgressNode/StamineBar/m_touchNode", &PlayerInfoPanel::OnClickStamina);
    if (mIsReduced)
        node("ProgressNode/mAddStamine", [] { Systems().Item()->ShowUsePowerToolView(); });
    else
        BindFullForm(node);
}

void PlayerInfoPanel::BindFullForm(Binder& node) {
    node("Body/Head/TxtLevel", mHeadLevel)("Body/Rows/m_panelLv/Label", mLevelLabel);
    node("Body/Rows/m_panelLv/Value", mLevel);
    node("Body/Rows/m_panelKill/Value", mKills);
    node("Body/Rows/mAgentStackPanel/Label", mProfessionLabel)("Body/Rows/mAgentStackPanel/Value", mProfession);
    node("Body/Rows/mAgentStackPanel/m_agentPic", mProfessionIcon);
    // The flag is tested at the tap, as binding comes before SetData sets it. ShowFigures
    // underlines the number by the same flag, so look and behaviour agree.
    node("Body/Rows/m_panelPower/Value", mPower, [this] {
        if (mValueClickEnable)
            Systems().Player()->ShowRoleInfoView(Lang::GetString(Lang::Commander), mPlayerModel->Uid);
    });
    node("Body/Rows/m_panelSandArena/Label", mSandCoinsLabel);
    node("Body/Rows/m_panelSandArena/Value", mSandCoins, &PlayerInfoPanel::OnClickSandCoins);
    node("Body/mNodeMilitary", mMilitaryPart)("Body/mNodeMilitary/mRedPoint", mRedDot);
    node("Body/mNodeMilitary/mSprMilitary", mMilitaryIcon, &PlayerInfoPanel::OnClickMilitary);
    node("ProgressNode/ExperienceBar", mExperienceBar)("ProgressNode/ExperienceBar/Text", mExperience);
    node("BtnsNode", mActions);
    node("BtnsNode/BtnAlliance", mAllianceButton, [this] { PlayerActions::ShowAllianceOrInvite(*mPlayerModel); });
    node("BtnsNode/BtnMsg", [this] { PlayerActions::OpenChat(*mPlayerModel); });
    node("BtnsNode/AddFriendBtn", mAddFriendButton, [this] { PlayerActions::AddFriend(*mPlayerModel); });
}

void PlayerInfoPanel::OnDestroy() {
    // The upload view is opened from the portrait, so it is closed along with the card. The
    // systems may already be gone when the game shuts down, hence the test.
    if (Ptr<PlayerSystem> system = HasSystems() ? Systems().Player() : nullptr) system->CloseUploadView();
    UIItem::OnDestroy();
}

// ---- showing ----

void PlayerInfoPanel::SetData(Ptr<PlayerModel> player, bool valueClickEnable, int32_t skinId) {
    CurrentPlayerModel& self = Me();
    mIsMySelf = player->Uid == self.Uid;
    // For his own uid the live model replaces whatever was passed in, so that the subscriptions
    // below follow his changes and not those of a copy.
    mPlayerModel = mIsMySelf ? &self : player;
    mValueClickEnable = valueClickEnable;
    // The skinId argument counts only on his own card. Another player's skin is taken from his
    // model.
    SetSkin(mIsMySelf ? skinId : NumberOrZero(player->GetInfoSkin()));

    const auto showHead = [this](int32_t version) { mPlayerHead->SetPlayerInfo(mPlayerModel->Uid, version); };
    const auto showName = [this](const std::string&) { mName->SetText(AsTyped(mPlayerModel->GetFormatedName())); };
    // Nothing else in SetData sets the portrait or the name, so these subscriptions have to bring
    // the first values as well as later changes.
    mPlayerModel->PicVer.Subscribe({this, showHead}).AddTo(Disposables());
    mPlayerModel->Name.Subscribe({this, showName}).AddTo(Disposables());
    // The pointer is tested as well as the membership, because the name is read through it below.
    const bool hasAlliance = mPlayerModel->IsInAlliance() && mPlayerModel->Alliance;
    ShowRowOf(mAlliance, hasAlliance);
    if (hasAlliance) mAlliance->SetText(AsTyped(mPlayerModel->Alliance->Name));
    mServer->SetText(ServerText());

    // On his own full card the pen is there even when the values can't be tapped. On the reduced
    // one it needs valueClickEnable, so LordInfoView_V2, which passes false, shows none.
    mPen->SetActive(mIsMySelf && (!mIsReduced || valueClickEnable));
    mBars->SetActive(mIsMySelf);
    if (mIsMySelf) ShowOwnBars();
    ShowActions();
    if (!mIsReduced) {
        ShowFigures();
        ShowMilitaryRank();
    }
    if (LocalizationService::Instance().IsArabic()) LayOutFromRight();
}

// In place of an unknown skin, such as 0, his own card has the one that he wears, and others' have none.
int32_t PlayerInfoPanel::KnownSkin(int32_t skinId) const {
    const PersonalDecoProvider& decorations = Systems().Player()->PersonalDecoProvider();
    if (decorations.TryGetInfo(EnumPersonalCategory::PlayerInfoHead, skinId)) return skinId;
    Ptr<PersonalDecoInfo> worn = decorations.GetDefaultInfo(EnumPersonalCategory::PlayerInfoHead);
    return worn && mIsMySelf ? worn->CId : 0;
}

void PlayerInfoPanel::SetSkin(int32_t skinId) {
    // Two sieves: KnownSkin settles the id, then PicturesOfSkin lets through only 7001 and 7002.
    // Somebody wearing any other decoration gets the plain card: black name, NewID_BG0, no
    // ornament and the standard frame.
    const auto skin = PicturesOfSkin(KnownSkin(skinId));
    mName->SetStyle(skin ? TextStyleEnum::KEL_White_Y2_Large_ : TextStyleEnum::KEL_Black_G1_Large_);
    mBackground->SetHotImageId(skin ? std::string(skin->Pic3) : "NewID_BG0");
    mOrnament->SetActive(bool(skin));
    if (skin) mOrnament->SetHotImageId(std::string(skin->Pic2));
    // A skin can have pictures but no frame of its own, and then keeps the standard one.
    const std::string frame(skin && !skin->Pic_Icon.empty() ? skin->Pic_Icon : "icon_equip_edge");
    mHeadFrame->SetSprite(SpriteCollectionManager::GetSprite(frame));
}

void PlayerInfoPanel::ShowFigures() {
    const PlayerSystem& system = *Systems().Player();
    const PlayerModel& player = *mPlayerModel;
    // "City level:", "Level:"; the server tells nothing of another player's city.
    mLevelLabel->SetText(Lang::GetString(mIsMySelf ? "105249" : "card_level"));
    mLevel->SetText(std::to_string(player.Level.Value()));
    // Cleared for everybody. Only FollowOwnFigures writes here, so other players' portraits carry
    // no level.
    mHeadLevel->SetText("");
    mPower->SetText(Format("{0:N0}", player.Power));
    // Has to stay below the texts above. Run earlier, whatever its subscriptions had shown would
    // be overwritten by the plain model values.
    if (mIsMySelf) FollowOwnFigures();
    mKills->SetText(Format("{0:N0}", player.ArmyKill));
    mSandCoinsLabel->SetText(Lang::Labelled(Lang::GetString("sand_arena_coin")));
    const auto showCoins = [this](int64_t coins) { mSandCoins->SetText(Format("{0:N0}", coins)); };
    player.SaCoin().Subscribe({this, showCoins}).AddTo(Disposables());
    // Power and coins look like links only when taps are allowed. The style is set both ways, so
    // that a card filled again loses the old look.
    for (Ptr<StyledText> link : {mPower, mSandCoins}) {
        link->SetStyle(mValueClickEnable ? TextStyleEnum::KEL_Blue_W3_Normal_ : TextStyleEnum::KEL_Black_Normal_);
        link->GetNode()->Find("UnderLine")->SetActive(mValueClickEnable);
    }

    const Ptr<const PlayerAgentInfo> profession = system.AgentEffectProvider.GetAgentInfo(player.AgentType());
    ShowRowOf(mProfession, bool(profession));
    // Whatever is added below this is skipped for players without a known profession, so figures
    // meant for everybody belong above.
    if (!profession) return;
    mProfessionIcon->SetSprite(SpriteCollectionManager::GetSprite(profession->Icon));
    mProfessionLabel->SetText(Lang::Labelled(Lang::GetString("profession")));
    mProfession->SetText(profession->Name);
}

// Replaces the first texts of his own card with live ones from three sources: the level row
// follows the city, the portrait his own level, and power the total of PowerModel.
void PlayerInfoPanel::FollowOwnFigures() {
    const auto showCity = [this](int32_t level) { mLevel->SetText(std::to_string(level)); };
    const auto showLevel = [this](int32_t level) { mHeadLevel->SetText(Lang::GetString(Lang::Level, level)); };
    const auto showPower = [this](int64_t power) { mPower->SetText(Format("{0:N0}", power)); };
    City().BaseLevel.Subscribe({this, showCity}).AddTo(Disposables());
    mPlayerModel->Level.Subscribe({this, showLevel}).AddTo(Disposables());
    Me().PowerModel.TotalPower.Subscribe({this, showPower}).AddTo(Disposables());
}

// Players whom an event between kingdoms has moved are shown with their home.
int32_t PlayerInfoPanel::ShownServer() const {
    const int32_t here = User().CurrentServerId, origin = mPlayerModel->CrossKingScoreSrcServerId;
    if (mIsMySelf) return here;
    // For a viewer on 12, a player with origin 30 is shown with 30. With origin 0, or 12 like the
    // viewer's, his ServerId is used.
    return origin >= 1 && origin != here ? origin : mPlayerModel->ServerId;
}

std::string PlayerInfoPanel::ServerText() const {
    const PlayerModel& player = *mPlayerModel;
    const int32_t server = ShownServer();
    const WorldMapCrossArenaController& arenas = Systems().WorldMap()->CrossArenaController();
    // Only his own card can name an arena, because ShownServer gives the server where he is now.
    // Others get the ordinary kingdom label.
    const std::string text = mIsMySelf && arenas.IsCrossArena(server)
                                 ? Lang::GetString("crossArena_name", arenas.GetSeverNameArena(server))
                                 : Lang::GetString(Lang::Kingdom, ServerSpec::Label(server));
    // A merge adds its number in brackets: with MergeServerId 5 the text ends in "(5)", and with 0
    // nothing is added.
    return player.MergeServerId > 0 ? Format("{0}({1})", text, player.MergeServerId) : text;
}

void PlayerInfoPanel::ShowOwnBars() {
    const auto showStamina = [this](int32_t stamina) {
        // The maximum is read anew for each change of stamina, so the text and the bar are worked
        // out from the same pair of numbers.
        const int32_t most = Systems().Player()->WorldInfoDataProvider.GetStaminaMax();
        mStamina->SetText(Lang::GetString(163420, stamina, most));  // "Stamina {0:N0}/{1:N0}"
        mStaminaBar->SetValue(BarFill::Share(stamina, most));
    };
    Systems().Player()->WorldInfoDataProvider.WorldInfo.Stamina.Subscribe({this, showStamina}).AddTo(Disposables());
    // The reduced form binds no experience bar, so it has to stop here.
    if (mIsReduced) return;
    const auto showExperience = [this](int64_t experience) {
        // "EXP {0:N0}/{1:N0}"
        mExperience->SetText(Lang::GetString(107006, experience, mPlayerModel->MaxExp));
        mExperienceBar->SetValue(
            BarFill::Share(static_cast<double>(experience), static_cast<double>(mPlayerModel->MaxExp)));
    };
    mPlayerModel->Exp.Subscribe({this, showExperience}).AddTo(Disposables());
}

void PlayerInfoPanel::ShowActions() {
    using enum EnumPlayerFriendType;
    const PlayerModel& player = *mPlayerModel;
    const bool hasFriends = !mIsMySelf && Systems().Player()->FriendCtrl.mProvider.mEnabled;
    // Forbiden: who can't become a friend.
    mBlackListButton->Root()->SetActive(hasFriends && (mIsReduced || player.FriendType != Forbiden));
    // Somebody already listed keeps the button, but greyed out, so that he can't be listed twice.
    mBlackListButton->SetEnabled(player.FriendType != BlackList);
    if (mIsReduced) return;
    mActions->SetActive(!mIsMySelf);
    // A blacklisted player still gets this button: the tap then tells the viewer about the
    // blacklist instead of sending a request.
    mAddFriendButton->SetActive(hasFriends && player.FriendType != Friend && player.FriendType != Forbiden);
    // "Alliance", "Invite"
    mAllianceButton->SetButtonText(player.IsInAlliance() ? Lang::GetString(115000) : Lang::GetString(115912));
    // With an alliance to show, the button always works. As an invitation it needs the viewer's
    // right to invite and a player of the viewer's own server, so a player from 30 can't be
    // invited by one from 12.
    mAllianceButton->SetInteractable(player.IsInAlliance() ||
                                     (PlayerActions::MayInvite() && player.ServerId == User().SelfServerId));
}

void PlayerInfoPanel::ShowMilitaryRank() {
    const auto showRank = [this](int32_t rank) {
        // A negative rank means that there is none to show, and the whole part is hidden before an
        // icon is looked up for it.
        mMilitaryPart->SetActive(rank >= 0);
        if (rank >= 0) mMilitaryIcon->SetHotImageId(MilitaryRank::GetMilitaryRankIcon(rank));
    };
    mPlayerModel->MilitaryRank.Subscribe({this, showRank}).AddTo(Disposables());
    // Starts dark and is lit only on his own card, at home, while the event runs. In any other
    // case nothing subscribes, and it stays dark.
    mRedDot->SetHasDigital(false);
    if (mIsMySelf && !User().IsInAnyCrossServerState() && MilitaryRank::IsInActivity())
        MilitaryRank::Bulb()
            .Subscribe({this, [this](bool bulb) { mRedDot->SetHasDigital(bulb); }})
            .AddTo(Disposables());
    MilitaryRank::RefreshRewardTips();  // on any card: his portrait on the main screen has that dot, too
}

void PlayerInfoPanel::LayOutFromRight() {
    for (const Ref<Node>& row : mRows->Children()) {
        row->Get<HorizontalLayout>()->ChildAnchor = TextAnchor::MiddleRight;
        // Each part is moved to the front in turn: label, value, icon becomes value, label, icon
        // and then icon, value, label. A second run would turn the row back, so this is for once
        // per card.
        for (const Ref<Node>& part : row->Children()) part->SetSiblingIndex(0);  // reverses them
    }
}

// ---- taps ----

void PlayerInfoPanel::OnClickRename() {
    // Needed because the name on another player's card leads here, too.
    if (mIsMySelf) ChangePlayerName::Open();
}

void PlayerInfoPanel::OnClickCopy() {
    // The toast gets the name through AsTyped, so that it appears as written, while the clipboard
    // gets the bare name.
    ToastOf(105078, AsTyped(mPlayerModel->Name.Value()));  // ""{0}" is copied."
    Device::SetClipboard(mPlayerModel->Name.Value());
}

void PlayerInfoPanel::OnClickStamina() {
    // The tip speaks of one point per so many seconds: 300000 milliseconds become "1" and 300.
    const double seconds = Systems().Player()->PlayerPropertyUpdateCtrl.MillisecondsPerPoint() / 1000;
    // "You regain {0} stamina every {1}...", "Attacking monsters costs stamina."
    GameHelpSpec::ShowHelpTips(Lang::GetString(103704, 1, seconds) + "\n" + Lang::GetString(103049));
}

void PlayerInfoPanel::OnClickSandCoins() {
    constexpr auto arena = EnumActivityEventType::kEventTypeSandArena;
    // The tap is bound whatever the flag says, so it is tested here, before the event is looked
    // at.
    if (!mValueClickEnable) return;
    if (!IsActivityOpen(arena)) return ToastOf("blog_activity_not_open");
    Systems().Activity()->ShowActivityView(arena);
}

void PlayerInfoPanel::OnClickMilitary() {
    if (!mIsMySelf) return;
    // Being away is tested first, so that a player in another kingdom is told this even while the
    // event is open.
    if (User().IsInAnyCrossServerState())
        ToastOf(165390);  // "That can't be done away from your own kingdom."
    else if (MilitaryRank::IsInActivity())
        MilitaryRank::ShowView();
    else
        ToastOf("blog_activity_not_open");
}

void PlayerInfoPanel::OnClickBlackList() {
    // "{0} is your friend. End that, and put them on your blacklist?"
    UIManager::CreateConfirmAlert(mPlayerModel->FriendType == EnumPlayerFriendType::Friend
                                      ? Lang::GetString("friend_system_11", AsTyped(mPlayerModel->Name.Value()))
                                      : Lang::GetString("friend_system_34"),  // "Put this commander on your black..."
                                  {this, &PlayerInfoPanel::AddToBlackList});
}

void PlayerInfoPanel::AddToBlackList() {
    FriendController& friends = Systems().Player()->FriendCtrl;
    // Looked at after the confirmation, just before sending, so that the list's state at that
    // moment counts.
    if (friends.TellIfBlackListFull()) return;
    // The card changes only when the controller calls back, not at the tap. FriendType is written
    // to the model, so that PlayerActions::AddFriend, which reads it, treats him as blacklisted
    // from then on.
    const auto onListed = [this] {
        mBlackListButton->SetEnabled(false);
        mPlayerModel->FriendType = EnumPlayerFriendType::BlackList;
    };
    friends.AddFriendToBlackList(mPlayerModel->Uid, {this, onListed});
}
