/*
 * Fills the panel over a troop selected on the world map and acts on its clicks. Create stores the
 * march and a way to deselect the troop, then ShowButtons picks an Offer once, by owner, method
 * and rally stage. A timer repeats ShowDestination, which rewrites the target and withdraws the
 * recall buttons when the troop turns back. Clicks call Deselect before they act: it closes the
 * panel and hands back the march, which the action then uses.
 */
#include "worldmap/march_views/MarchArmyHud.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemSystem.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/main/HudView.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/marches/TileSpecs.h"
#include "worldmap/marches/render/MarchTroopRender.h"

namespace {

// An empty Label marks a button that stays hidden; its icon is then never looked up.
struct HudButtonConfig {
    const char *IconSpriteName, *Label;
};

// In the order of EnumHudButtonType.
constexpr HudButtonConfig hudButtonConfigs[] = {
    {"", ""},
    {"tile_pop_icon16", "108572"},  // "Recall"
    {"tile_pop_icon16", "115191"},  // "Dismiss"
    {"tile_pop_icon15", "108558"},  // "Speed up"
    {"tile_pop_icon5", "137424"},   // "Troops"
    {"tile_pop_icon5", "108721"},   // "Profile"
};

constexpr const char* returningTitle = "108725";  // "Return"

// What follows for troops that stay somewhere is never seen: the map draws only those on their way
// (MarchLineManager::HasTroop).
MarchArmyHud::Offer OfferInRally(const MarchQueueEntry& march) {
    using enum MarchArmyHud::EnumHudButtonType;
    const EnumMassMarchStage stage = march.GetMassMarchState();
    // MethodRally is the leader's march, MethodUnion that of a member who joins him, so one stage
    // can give different buttons. A stage that matches no branch, such as the leader's own during
    // assembly, gets the plain three at the end.
    const bool leads = march.MarchMethod == EnumMarchMethodType::MethodRally;
    if (stage == EnumMassMarchStage::MarchOccupy) return {{ShowTroopInfo, ReturnHome, SpeedUp}, ""};  // it has arrived
    // Only its leader can dismiss it. Our game server tells the others that it is an ally's march: they don't get here.
    if (leads && stage == EnumMassMarchStage::March)
        return {{ShowTroopInfo, march.OwnerName == march.System.DataRef().MyName() ? Dissmiss : Hide, SpeedUp}};
    // "March": to the rally's leader, with whom it then waits without a title.
    if (!leads && stage == EnumMassMarchStage::Assembly)
        return {{ShowTroopInfo, Hide, SpeedUp}, march.MarchState == EnumMarchState::StateMarch ? "105150" : ""};
    return {{ShowTroopInfo, ReturnHome, SpeedUp}};
}

}  // namespace

// mMarch must be set before ShowButtons, which derives the offer from it. Closing goes through the
// troop's SetSelected, so that its selection ends together with the panel.
Ref<UIItem> MarchArmyHud::Create(HudView& huds, const Ref<MarchQueueEntry>& march, Ptr<MarchTroopRender> troop) {
    const Ref<MarchArmyHud> hud = huds.CreateHud<MarchArmyHud>(troop->transform());
    hud->mMarch = march;
    hud->mDeselect = {troop.Raw(), [troop = troop.Raw()] { troop->SetSelected(false); }};
    hud->ShowButtons();
    return hud;
}

// An ally's march is tested first, so its method doesn't matter. For a stranger's, {} leaves all
// three buttons at Hide, the enum's 0, and keeps the default Title, so only the target shows. A
// result that lists only buttons, as for a scout, keeps that Title too.
MarchArmyHud::Offer MarchArmyHud::OfferFor(const MarchQueueEntry& march) {
    using enum EnumHudButtonType;
    if (march.IsFriend()) return {{ShowCommander, Hide, ShowTroopInfo}};
    if (march.OwnerType != EnumTileOwnerType::PlayerSelf) return {};
    switch (march.MarchMethod) {
        case EnumMarchMethodType::MethodScout: return {{ReturnHome, Hide, SpeedUp}};
        case EnumMarchMethodType::MethodDeal: return {{ReturnHome, Hide, SpeedUp}, "102280"};  // "Delivery"
        case EnumMarchMethodType::MethodToySoldierHq: return {{Hide, ShowTroopInfo, Hide}};
        case EnumMarchMethodType::MethodRally:
        case EnumMarchMethodType::MethodUnion: return OfferInRally(march);
        default: return {{ShowTroopInfo, ReturnHome, SpeedUp}};
    }
}

void MarchArmyHud::OnBind(Binder& node) {
    node("", [this] { Deselect(); });
    node("Button{0}", mButtons, 3, &MarchArmyHud::OnClickButton);
    node("Button{0}/Icon", mIcons, 3)("Button{0}/Text", mButtonTexts, 3);
    node("Coordinate/CordinateButton/PosTitleText", mPlaceTitle)("Coordinate/CordinateButton/PosText", mPlaceText);
    node("Coordinate/CordinateButton", [this] {
        const RapidVector2Int place = Deselect()->DstLocation();
        Systems().WorldMap()->EnterWorldWithCheck(User().CurrentServerId, place.x, place.y);
    });
    node("Coordinate/ShareButton", [this] {
        const RapidVector2Int place = Deselect()->DstLocation();
        Systems().Chat()->ProcessWorldMapLocationShare(Format("{0}:{1}", place.x, place.y));
    });
}

void MarchArmyHud::ShowButtons() {
    mOffer = OfferFor(*mMarch);
    for (size_t i = 0; i < mOffer.Buttons.size(); ++i) {
        const HudButtonConfig& config = hudButtonConfigs[static_cast<size_t>(mOffer.Buttons[i])];
        mButtons[i]->SetActive(*config.Label);
        if (!*config.Label) continue;
        mIcons[i]->SetSprite(SpriteCollectionManager::GetSprite(config.IconSpriteName));
        mButtonTexts[i]->SetText(Lang::GetString(config.Label));
    }
    ShowDestination();
    Timer::Every(1, {this, &MarchArmyHud::ShowDestination}).AddTo(Disposables());
}

// The troop may turn back meanwhile.
void MarchArmyHud::ShowDestination() {
    using enum EnumHudButtonType;
    // Read anew on each tick, because mOffer keeps what suited the way out. A delivery shows
    // 102280 until its state becomes StateReturn, then 108725; its recall button goes, its
    // speed-up button stays.
    const bool returns = mMarch->MarchState == EnumMarchState::StateReturn;
    const char* title = returns ? returningTitle : mOffer.Title;
    const RapidVector2Int place = mMarch->DstLocation();  // on the way home: his city
    mPlaceTitle->SetText(*title ? Lang::GetString(title) : "");
    mPlaceText->SetText(Lang::GetString("108740", place.x, place.y));  // "To {0}:{1}"
    for (size_t i = 0; i < mOffer.Buttons.size(); ++i)
        if (returns && (mOffer.Buttons[i] == ReturnHome || mOffer.Buttons[i] == Dissmiss))
            mButtons[i]->SetActive(false);
}

Ref<MarchQueueEntry> MarchArmyHud::Deselect() {
    // mDeselect can lead to the panel's destruction, and mMarch is read after it: this reference
    // keeps the object alive until then.
    const Ref<MarchArmyHud> held = this;
    mDeselect();
    return mMarch;
}

void MarchArmyHud::OnClickButton(int position) {
    using enum EnumHudButtonType;
    // Read before Deselect, since mOffer belongs to a panel that may be gone afterwards.
    // ReturnHome and Dissmiss differ in label only: both open the cancel view, which is given the
    // march's method.
    const EnumHudButtonType type = mOffer.Buttons[static_cast<size_t>(position)];
    const Ref<MarchQueueEntry> march = Deselect();
    switch (type) {
        case ReturnHome:
        case Dissmiss: return Systems().Item()->ShowUseToolMarchCancelView(march->Uuid, march->MarchMethod);
        case SpeedUp: return DefaultTileSpec::ShowSpeedUpView(march);
        case ShowTroopInfo: return march->System.ShowMarchArmyInfoView(march);
        case ShowCommander: return march->System.RefOperator().ShowPlayerProfileView(march->Ouid, "");
        case Hide: return;
    }
}
