/*
 * Serves three kinds of tile of one event: a box that is struck, a beast that an alliance rallies
 * against, and a mine. Box and beast take the same path: the pop-up opens with a name and a body,
 * and a detail request then brings the drops and numbers from the n_y_w object. The mine's buttons
 * depend on the tile and on the player's own marches. Whether an attack or a gathering may start
 * is tested at the press, not when the pop-up opens.
 */
#include "worldmap/seasonal/NewYearWishTiles.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/newyearwish/NewYearWishActivity.h"
#include "alliance/core/AllianceSystem.h"
#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/popups/TileDetailViewHelper.h"

using NewYearWish::NewYearWishActivity;

namespace {

constexpr size_t wishDropCards = 3;

// The box and the beast both carry their drops under rwd, so their two ParseFrom methods share
// this.
ItemPresenterInfoList WishRewards(const SFSObject& wish) {
    return RewardItemFactory::Parse2RewardList(wish.GetSFSArray("rwd"));
}

}  // namespace

// ---- a box ----

void NewYearWishDetailModel::ParseFrom(const SFSObject& data) {
    const SFSObject wish = data.GetSFSObject("n_y_w");
    // Without the object all fields stay as they were, and a RewardId that yields no item hides
    // the progress in ShowDetail.
    if (!wish) return;
    // The id arrives as text but is kept as a number, which the bag lookup in ShowDetail takes.
    RewardId = NumberOrZero(wish.EnsureGetUtfString("item_id"));
    wish.Take("g_n", CurNum).Take("t_n", TargetNum).Take("st", Stamina);
    RewardInfo = WishRewards(wish);
}

void NewYearWishTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    reader.Take("stamina", Stamina);
}

TileAsset NewYearWishTileRender::Body() {
    return WorldMapRenderCacheManager::Asset("worldmapfieldmonsters/prefab/xinnianmanghe", "xinnianmanghe");
}

void NewYearWishTileView::Open(const Ref<NewYearWishTileModel>& model) {
    ShowBigMapView<NewYearWishTileView>()->ShowBox(model);
}

void NewYearWishTileView::OnBind(Binder& node) {
    HuntTileView::OnBind(node);
    node("GotReward", mGotReward);
    node("GotReward/GotRewardText", mGotRewardText);
    node("GotReward/GotRewardHorizontalLayout", mGotRewardPlace);
}

void NewYearWishTileView::ShowBox(const Ref<NewYearWishTileModel>& model) {
    ShowPrey(model, NewYearWishActivity::FestiveText("new_year_wish_box"), NewYearWishTileRender::Body());
    PlaySound("mob_miniboss");
    SetWaitingVisible(true);
    RequestDetail<NewYearWishDetailModel>({this, &NewYearWishTileView::ShowDetail});
}

void NewYearWishTileView::ShowDetail(const Ref<NewYearWishDetailModel>& detail) {
    constexpr float cardSide = 72;
    ShowDrops(detail->RewardInfo, wishDropCards);
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(detail->RewardId);
    // An id that yields no item hides the whole progress part, while the drops above stay. For an
    // item called Lantern with CurNum 3 and TargetNum 10 the text reads "Lantern: 3/10".
    mGotReward->SetActive(bool(item));
    if (!item) return;
    // ": {0}/{1}"
    mGotRewardText->SetText(item->Name() + Lang::GetString("133253", detail->CurNum, detail->TargetNum));
    const auto card = AddSubitemToNode<ItemCardWithNumber>(mGotRewardPlace);
    card->SetContextScaleSize({cardSide, cardSide});
    card->SetContext(item);
    // The progress is already in the text, so the card shows no number of its own.
    card->SetNumberVisible(false);
}

void NewYearWishTileView::Attack() {
    // "Your troops are on their way to the {0} already."
    if (HasMarchUnderWay()) return ToastOf("new_year_wish23", NewYearWishActivity::FestiveText("new_year_wish_box"));
    HuntTileView::Attack();
}

// ---- a beast ----

void NewYearWishDetailMonsterModel::ParseFrom(const SFSObject& data) {
    const SFSObject wish = data.GetSFSObject("n_y_w");
    if (!wish) return;
    // ShowDetail compares aid with the player's alliance. The three numbers go into its note in
    // this order: rallies so far, rallies at most, and points for each.
    wish.Take("aid", AllianceId).Take("a_a_n", Num1).Take("a_s_l", Num2).Take("a_s_n", Num3);
    RewardInfo = WishRewards(wish);
}

void NewYearWishMonsterTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    reader.Take("tabbr", AllianceShortName).Take("stamina", Stamina);
}

void NewYearWishMonsterHud::OnBind(Binder& node) { node("ScaleRoot/stateBg/stateLabel", mTimeLeft); }

void NewYearWishMonsterHud::SetModel(const Ref<BaseTileModel>& model) {
    // This plate shows only the time left until the tile's refresh timestamp; the name is left to
    // the pop-up.
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    mTimeLeft->UntilMs(model->RefreshTimestampInMilliSec);
}

TileAsset NewYearWishMonsterTileRender::Body() {
    return WorldMapRenderCacheManager::Asset("worldmapfieldmonsters/prefab/xinnianyeguai", "xinnianyeguai");
}

void NewYearWishMonsterTileView::Open(const Ref<NewYearWishMonsterTileModel>& model) {
    ShowBigMapView<NewYearWishMonsterTileView>()->ShowBeast(model);
}

void NewYearWishMonsterTileView::OnBind(Binder& node) {
    HuntTileView::OnBind(node);
    node("ForbidAttackTip", mForbidAttackTip);
    node("GoUpdateButton", mGoUpgradeButton, &NewYearWishMonsterTileView::OnClickGoUpgrade);
}

void NewYearWishMonsterTileView::ShowBeast(const Ref<NewYearWishMonsterTileModel>& model) {
    const std::string name = NewYearWishActivity::FestiveText("new_year_wish_monster");
    // The alliance's short name goes in front, so a beast of ABC has a title that starts with
    // "(ABC)".
    ShowPrey(model, Format("({0}){1}", model->AllianceShortName, name), NewYearWishMonsterTileRender::Body(),
             NewYearWishMonsterTileRender::PoseInWindows);
    PlaySound("mob_miniboss");
    // A missing building or alliance alters the pop-up only here. Elsewhere lacksCommand is false
    // and the button keeps its ordinary label.
    const bool isHere = IsLookAtCurrentBattleField();
    // SMITHY is the Joint Command.
    const bool lacksCommand = isHere && City().GetMaxLvOfBuildByType(EnumBuildingType::SMITHY) < 1;
    const bool isAllied = World().DataRef().IsSelfInAlliance();
    // Without an alliance the label changes to match what Attack will do, which is to lead him to
    // the alliance search.
    mAttackButton->SetButtonLabelString(
        Lang::GetString(isHere && !isAllied ? "assemble_in_alliance" : "sience_Mass_name"));
    mGoUpgradeButton->SetActive(lacksCommand);
    // Kept in a member because ShowDetail writes the note anew and has to add the hint again.
    mHint = lacksCommand ? Lang::GetString("new_year_wish_no_command") : "";
    ShowNote(mHint);
    SetWaitingVisible(true);
    RequestDetail<NewYearWishDetailMonsterModel>({this, &NewYearWishMonsterTileView::ShowDetail});
}

// Only the alliance that called the monster may attack it.
void NewYearWishMonsterTileView::ShowDetail(const Ref<NewYearWishDetailMonsterModel>& detail) {
    // The tip and the button exclude each other: one alliance's beast shows the button to its
    // members and the tip to everybody else.
    const bool isOurs = Me().AllianceId.Value() == detail->AllianceId;
    mForbidAttackTip->SetActive(!isOurs);
    mAttackButton->SetActive(isOurs);
    // "Rallies: {0} of {1}. Each brings {2:N0} {2:point|points}."
    const std::string rallies = Lang::GetString("new_year_wish20", detail->Num1, detail->Num2, detail->Num3);
    // Replaces the note from ShowBeast. With 1, 5 and 200 it reads "Rallies: 1 of 5. Each brings
    // 200 points.", and a hint follows on a line of its own.
    ShowNote(mHint.empty() ? rallies : rallies + "\n" + mHint);
    ShowDrops(detail->RewardInfo, wishDropCards);
}

void NewYearWishMonsterTileView::Attack() {
    const Ptr<NewYearWishActivity> event = GetActivity<NewYearWishActivity>();
    // The alliance is tested first, so a player without one is sent to look for one whatever the
    // state of the event. For a member, a missing event and used-up attacks end in the same toast.
    if (!World().DataRef().IsSelfInAlliance()) {
        CloseAlert();
        ToastOf("large_monster_should_have_alliance");
        Systems().Alliance()->ShowAllianceSearchView(EnumAllianceSearchType::enSearchJoin);
    } else if (event && event->Info.HasAttackTime()) {
        TileDetailViewHelper::ShowMassMarchView(*this);
    } else {
        ToastOf("new_year_wish25");  // "You have no attacks on the beast left today."
    }
}

void NewYearWishMonsterTileView::OnClickGoUpgrade() {
    CloseAlert();
    HomeJumper().Goto();
}

// ---- a mine ----

std::string NewYearWishResourceTileModel::Title() const {
    // Title has the event's text between the alliance and the building; UserNameWithAllianceAsn
    // leaves that text out.
    return Format("({0}) {1} {2}", AllianceShortName, Lang::GetString("new_year_wish"), BuildingName());
}

std::string NewYearWishResourceTileModel::UserNameWithAllianceAsn() const {
    return Format("({0}) {1}", AllianceShortName, BuildingName());
}

void NewYearWishResourceHud::SetModel(const Ref<BaseTileModel>& model) {
    // A model of another type leaves the plate as it was.
    if (const Ptr<NewYearWishResourceTileModel> mine = Cast<NewYearWishResourceTileModel>(model))
        Show({.AllianceShortName = mine->AllianceShortName,
              .Name = mine->BuildingName(),
              .AllianceFlag = mine->AllianceFlag,
              .Level = mine->Level,
              .OwnerType = mine->TileOwnerType});
}

void NewYearWishResTileView::Open(const Ref<NewYearWishResourceTileModel>& model) {
    const auto view = ShowBigMapView<NewYearWishResTileView>();
    // ResetButtons reads mMine without testing it, so it is set before anything is shown.
    view->mMine = model;
    view->ShowBuilding(model);
    PlayResourceSound(model->ResourceType);
}

void NewYearWishResTileView::ResetButtons() {
    mButtons->Clear();
    if (!IsLookAtCurrentBattleField()) return;
    // Return needs a march of his that occupies this mine. Gather is added in either case, so the
    // two can stand side by side.
    if (World().MarchController().GetMyMarchQueneEntry(mMine->LocationId, EnumMarchState::StateOccupy))
        AddAction("108725", TileDetailViewHelper::SendTroopsBack);  // "Return"
    AddAction("115386", [this] { Gather(); });                      // "Gather"
}

void NewYearWishResTileView::Gather() {
    // A refused check opens nothing. The quantity is read at the press, so the march view gets the
    // amount of that moment and not of when the pop-up opened.
    if (WorldMapTileOperationController::OnCheckResouceTileCanClick(mMine))
        TileDetailViewHelper::ShowMarchResourceView(*this, mMine->Area().LiveQuantity());
}
