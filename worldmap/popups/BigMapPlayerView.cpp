/*
 * Fills the pop-ups of a player's city and of his camp. Each is attached to its tile and gets its
 * buttons at once from the tile model, then asks the server for details, which ShowLord puts into
 * the shared part. So the buttons are there before mLord is, and those that need the lord's id do
 * nothing until the reply has come. For a city, ResetButtons chooses lists of actions by the kind
 * of battlefield, AddButtons takes the one that suits the owner, and Add turns each action into a
 * button.
 */
#include "worldmap/popups/BigMapPlayerView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/games/newyearinteract/NewYearInteractCardDialog.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "effects/status/BuffSystem.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/popups/TileDetailViewHelper.h"

void BigMapPlayerView::OnBind(Binder& node) {
    TileDetailView::OnBind(node);
    node("Details/PlayerHead", mPlayerHead);
    node("Details/Lines/mPowerLayout/Value", mPowerValueText);
    node("Details/Lines/mKillLayout/Value", mKillValueText);
    node("Details/Lines/mProfessionLayout", mProfessionLine);
    node("Details/Lines/mProfessionLayout/Icon", mProfessionIcon);
    node("Details/Lines/mProfessionLayout/Value", mProfessionValueText);
    node("Details/Lines/mServerLayout", mServerLine);
    node("Details/Lines/mServerLayout/Value", mServerValueText);
    node("Details/Lines/mAllianceLayout/Value", mAllianceValueText);
    node("NewYearInteract", mNewYearButtons);
    MirrorLinesInArabic(Root()->Find("Details/Lines"));
}

void BigMapPlayerView::ShowLord(const Ref<TileHolderDetailModel>& detail, const HaveOwnerTileModel& tile) {
    // From here on the buttons that need the lord's id work.
    mLord = detail;
    mPlayerHead->SetPlayerInfo(detail->Uid, detail->PicVer, /*thumbnailHead=*/true);
    mPowerValueText->SetText(Format("{0:N0}", detail->Power));
    mKillValueText->SetText(Format("{0:N0}", detail->KillArmy));
    mAllianceValueText->SetText(tile.HasAlliance() ? AsTyped(tile.AllianceName) : Lang::GetString(Lang::NoneThere));

    const auto profession = static_cast<EnumPlayerAgentType>(detail->Profession);
    // Profession 0 means none and isn't looked up. An unknown one gives no agent either, and in
    // both cases the line is hidden.
    const auto agent = detail->Profession ? Systems().Player()->AgentEffectProvider.GetAgentInfo(profession) : nullptr;
    mProfessionLine->SetActive(bool(agent));
    // Leaves early, so anything added below would run only for lords with a profession.
    if (!agent) return;
    mProfessionIcon->SetSprite(SpriteCollectionManager::GetSprite(agent->Icon));
    mProfessionValueText->SetText(agent->Name);
}

void BigMapPlayerView::AddProfileButton(const char* key) {
    AddAction(key, [this] {
        // Tested at the click, not when the button is made, since the reply may have come in
        // between.
        if (mLord) TileDetailViewHelper::ShowPlayerProfileView(*this, mLord->Uid);
    });
}

// ---- a city ----

void BigMapPlayerCityView::Open(const Ref<CityTileModel>& model) {
    ShowBigMapView<BigMapPlayerCityView>()->ShowCity(model);
}

void BigMapPlayerCityView::OnBind(Binder& node) {
    BigMapPlayerView::OnBind(node);
    node("NewYearInteract/SnowBall", [this] { SendNewYearGift(/*isCard=*/false); });
    node("NewYearInteract/Card", [this] { SendNewYearGift(/*isCard=*/true); });
}

void BigMapPlayerCityView::ShowCity(const Ref<CityTileModel>& city) {
    // Set first: ResetButtons and the handler of the reply both read it.
    mCity = city;
    AttachTo(city, city->UserNameWithAllianceAsn());
    mTemplate->FavoriteName = city->PlayerName;
    mTemplate->SetShareInfo(city->PlayerName, city->Level);
    ResetButtons();
    SetWaitingVisible(true);
    RequestDetail<PlayerTileDetailModel>([this](const Ref<PlayerTileDetailModel>& detail) {
        ShowLord(detail, *mCity);
        // A cross-server enemy is shown with his old server's id, since the current one wouldn't
        // tell where he comes from.
        mServerValueText->SetText(ServerSpec::Label(mCity->IsCrossEnemy() ? mCity->OldServerId : mCity->ServerId));
    });
}

// The first case that fits wins, so the order counts. A city on another battlefield offers just
// the profile. In the national war the countryman's case must stand before the general one, or his
// city would get "Attack" when he isn't an ally.
void BigMapPlayerCityView::ResetButtons() {
    using enum Action;
    const UserSession& session = User();
    mButtons->Clear();
    if (!IsLookAtCurrentBattleField())
        AddProfileButton();
    else if (session.IsSinglePVP())
        AddButtons({Buff}, {Details, Reinforce}, {Fight});
    else if (session.IsBattleLeague())
        AddButtons({Details, Buff, Enter}, {Details, Visit}, {Details, Visit});
    else if (session.IsNationWar() && session.SelfServerId == mCity->OldServerId)  // a countryman
        AddButtons({Details, Enter}, {Details, Reinforce, Visit}, {Details, Visit});
    else if (session.IsNationWar())
        AddButtons({Details, Enter}, {Details, Reinforce, Visit}, {Details, Fight, Visit});
    else
        AddButtonsAtHome();
}

void BigMapPlayerCityView::AddButtonsAtHome() {
    using enum Action;
    // Such a city offers only its details. AddButtons isn't reached, so there is no New Year
    // button, no sound and no alliance mark either.
    if (mCity->ShouldShowYellowShield()) return Add(Details);
    AddButtons({Details, Buff, Enter}, {Details, ResourceHelp, Reinforce, Appoint, Visit},
               {Details, Fight, Appoint, Visit});
}

// Takes one list for each kind of owner and uses one of them at most. Buttons are added in the
// order of the list.
void BigMapPlayerCityView::AddButtons(std::initializer_list<Action> own, std::initializer_list<Action> ally,
                                      std::initializer_list<Action> other) {
    using enum EnumTileOwnerType;
    // A friend counts as an ally whatever the tile's owner type says. In the national war this
    // gives him "Reinforce" in place of the fight buttons.
    const EnumTileOwnerType owner = mCity->IsFriend() ? PlayerAlliance : mCity->TileOwnerType;
    if (owner == PlayerSelf)
        for (Action action : own) Add(action);
    if (owner == PlayerAlliance)
        for (Action action : ally) Add(action);
    if (owner == PlayerOther)
        for (Action action : other) Add(action);
    // Not for the player's own city: he can't send a gift to himself.
    if (owner == PlayerAlliance || owner == PlayerOther) {
        ShowNewYearButton();
        PlaySound("outdoor_otherplayer");
    }
    TileDetailButtonHelper::CheckAddAllianceMark(*this);
}

void BigMapPlayerCityView::Add(Action action) {
    using namespace TileDetailViewHelper;
    switch (action) {
        case Action::Details:
            // "Commander", "Profile"
            return AddProfileButton(mCity->TileOwnerType == EnumTileOwnerType::PlayerSelf ? "108742" : "108721");
        case Action::Buff: AddAction("251067", ShowBuffEntranceView); break;          // "Boosts"
        case Action::Enter: AddAction("108727", EnterCity); break;                    // "Enter"
        case Action::ResourceHelp: AddAction("108729", ShowResourceHelpView); break;  // "Trade"
        case Action::Fight: return AddFightButtons();
        case Action::Reinforce: return AddReinforceButton();
        case Action::Appoint: return AddAppointButton();
        case Action::Visit: return AddVisitButton();
    }
}

void BigMapPlayerCityView::AddReinforceButton() {
    // If some of his soldiers are already in this city, the button shows them instead of sending
    // more.
    if (World().MarchController().AnyMyMarchYuanSoldier(mCity->LocationId))
        AddAction("164302", TileDetailViewHelper::ShowOccupiedTroopInfo);  // "My troops"
    else
        AddAction("133169", TileDetailViewHelper::ShowTroopsHelpView);  // "Reinforce"
}

void BigMapPlayerCityView::AddAppointButton() {
    if (!World().ThroneController().IsOfficerKingAndInLookSelfServer()) return;
    AddAction("110069", [this] {  // "Appoint"
        // The last argument tells whether the lord already holds an office. It is read at the
        // click, so a change made while the pop-up is open counts.
        if (mLord) TileDetailViewHelper::ClickAppointView(*this, mLord->Uid, !mCity->Officer.Value().empty());
    });
}

void BigMapPlayerCityView::AddVisitButton() {
    if (!Tuning().Switch.ItemSwitch.VisitHomeSwitch) return;
    AddAction("165844", [this] {  // "Visit"
        if (mLord) TileDetailViewHelper::ClickVisitBuilding(*this, mLord->Uid, mCity->LocationId);
    });
}

void BigMapPlayerCityView::AddFightButtons() {
    AddScoutButton("108605");                                      // "Scout"
    AddAction("108607", TileDetailViewHelper::ShowMarchView);      // "Attack"
    AddAction("108726", TileDetailViewHelper::ShowMassMarchView);  // "Rally"
    const int32_t stealthScoutsLeft = Systems().Buff()->DataController().ToolUseTimes.ToolLastUseTimes;
    // Offered only against a city under protection, and only while uses are left; the ordinary
    // scout button stays beside it.
    if (mCity->IsInProtect() && stealthScoutsLeft > 0)
        AddAction("new_goods_201810", TileDetailViewHelper::ClickStealthScout);  // "Stealth scout"
}

void BigMapPlayerCityView::ShowNewYearButton() {
    const auto event = GetActivity<NewYearInteract::NewYearInteractActivity>();
    // Both cities must have reached the event's level, so the lower one decides: with a limit of
    // 10, levels 12 and 9 hide the buttons, 12 and 10 allow them. The test for a missing event
    // must stay first, as the later ones read from it.
    mNewYearButtons->SetActive(event && event->CanShow() &&
                               std::min(World().DataRef().MainCityLvl(), mCity->Level) >= event->Model.LimitHQLv &&
                               !mCity->IsFromOtherBattleField() && !User().IsInAnyCrossServerState() &&
                               World().NavigateController().IsLookAtHomeBattleField());
}

void BigMapPlayerCityView::SendNewYearGift(bool isCard) {
    using namespace NewYearInteract;
    const Ptr<NewYearInteractActivity> event = GetActivity<NewYearInteractActivity>();
    // Asked again at the click, because the event may end while the pop-up is open.
    if (!event || !IsActivityOpen(EnumActivityEventType::kEventNewYearInteractActivity)) {
        UIManager::CreateConfirmAlert(Lang::GetString("blog_activity_not_open"));
        return;
    }
    SendNewYearInteractGiftParams gift{mCity->Uid, mCity->PlayerName};
    // A snowball goes out at once with the default type. A card gets its type and a ready-made
    // title and text, and is handed to the dialog instead of being sent here.
    if (!isCard) return event->SendGift(gift, nullptr);
    gift.InteractType = EnumNewYearInteractItemType::Card;
    gift.TitleStr = Lang::GetString("NewYearInteract_15");    // "Happy New Year!"
    gift.ContentStr = Lang::GetString("NewYearInteract_16");  // "Peace to your city, and luck to your troops."
    NewYearInteractCardDialog::Open(gift);
}

// ---- a camp ----

void BigMapPlayerCampView::Open(const Ref<CampTileModel>& model) {
    ShowBigMapView<BigMapPlayerCampView>()->ShowCamp(model);
}

void BigMapPlayerCampView::ShowCamp(const Ref<CampTileModel>& camp) {
    AttachTo(camp, camp->UserNameWithAllianceAsn());
    mTemplate->FavoriteName = camp->OwnerName;
    // Nothing fills the server's line for a camp, so it is hidden.
    mServerLine->SetActive(false);
    ResetButtons(camp->TileOwnerType);
    SetWaitingVisible(true);
    // The handler holds the camp itself, as this view has no member for it.
    RequestDetail<CampTileDetailModel>(
        [this, camp](const Ref<CampTileDetailModel>& detail) { ShowLord(detail, *camp); });
}

// The owner gets "Troops" and "Return", an ally the profile alone, and others the profile with
// "Scout" and "Attack". On another battlefield the profile is all there is, even for the owner.
void BigMapPlayerCampView::ResetButtons(EnumTileOwnerType owner) {
    mButtons->Clear();
    if (!IsLookAtCurrentBattleField()) return AddProfileButton();
    if (owner == EnumTileOwnerType::PlayerSelf) {
        AddAction("108724", TileDetailViewHelper::ShowOccupiedTroopInfo);  // "Troops"
        AddAction("108725", TileDetailViewHelper::SendTroopsBack);         // "Return"
    } else {
        AddProfileButton();
    }
    // PlayerNone means that the server hasn't told whose camp it is.
    if (owner == EnumTileOwnerType::PlayerOther || owner == EnumTileOwnerType::PlayerNone) {
        AddScoutButton("108722");                                  // "Scout"
        AddAction("108723", TileDetailViewHelper::ShowMarchView);  // "Attack"
    }
    // Stricter than for a city, where AddButtons makes this call on every server.
    if (User().IsInSelfServer()) TileDetailButtonHelper::CheckAddAllianceMark(*this);
}
