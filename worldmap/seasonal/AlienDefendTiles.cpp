/*
 * Reads the tiles of an alien base, draws them and runs the windows of the wall and the crate. Map
 * data reaches a model through Parse, the reply to a window's request through ParseDetailInfo, and
 * both write the same health. A window first shows what the model knows, with its attack button
 * locked, and asks for details; success and failure both end in ShowDetail, which unlocks it or,
 * for a crate, decides by kingdom. The wall's model is the link between the tiles: it decides
 * which defences are drawn and whether a click on the crate attacks or leads to the wall.
 */
#include "worldmap/seasonal/AlienDefendTiles.h"

#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/types/ItemIds.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroCardInfo.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"

// ---- the tiles ----

bool AlienDefendTileModel::IsWallFallen() {
    // The main wall decides if the map knows it. Without it a piece of wall answers by its own
    // health, and a crate says false: an unknown wall counts as standing.
    const auto wall = ParentSystem.TileDetailInfoController().GetAlienDefendMainWallTileModel(this);
    if (wall) return wall->IsFallen();
    return TileType == EnumTileType::AlienDefendWall && IsFallen();  // this part of the wall, by its own health
}

void AlienDefendTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    // Data without "t1" keeps the former place in the base; a text that is no number gives 0,
    // which is none of the nine places.
    if (reader.Contains("t1")) SubType = NumberOrZero(reader.EnsureGetString("t1"));
    reader.Take("mmhp", TotalHp).Take("mchp", CurrentHp);  // its watchers need the total
}

// Watchers of the health are told even if only the total is new.
void AlienDefendTileModel::TakeHealth(const SFSObject& reply) {
    // Starts from the present value, so a reply without "hp" keeps it. If the total goes from 500
    // to 600 while the health stays at 300, watchers are still told and can show 300 of 600.
    int32_t health = CurrentHp.Value();
    reply.Take("max_hp", TotalHp).Take("hp", health);
    CurrentHp.SetValueAndForceNotify(health);
}

// An empty reply returns before the list is cleared, so known heroes survive a failed request. The
// health comes last because it tells the watchers, who then find the other fields up to date.
void AlienDefendWallTileModel::ParseDetailInfo(const SFSObject& reply) {
    if (!reply) return;
    reply.Take("is_out", IsOut).Take("count", ItemCount).Take("item_id", ItemId);
    reply.Take("hurt_rate", HurtRate);
    HeroList.clear();
    for (const SFSValue& hero : reply.GetSFSArray("heros")) HeroList.push_back(hero.ToUtfString());
    TakeHealth(reply);
}

// A stamina of 5 becomes 500 with the switch on and stays 5 without it. A reply without the field
// keeps the old price.
void AlienDefendCenterTileModel::ParseDetailInfo(const SFSObject& reply) {
    if (!reply) return;
    if (reply.ContainsKey("stamina"))  // counted in hundredths while the switch is on, as for bosses
        Stamina = reply.EnsureGetInt("stamina") * (ParentSystem.DataRef().IsGiftMonsterChangeOpen() ? 100 : 1);
    reply.Take("is_out", IsOut);
    RewardInfoList = RewardItemFactory::Parse2RewardList(reply.GetSFSArray("reward"));
    TakeHealth(reply);
}

// The place in the base is part of the asset's name: the main wall, 6, gives
// entity_alien_defend_6. The windows ask for the same bodies by constant.
TileAsset AlienDefendTileRender::Body(int32_t subType) {
    return WorldMapRenderCacheManager::Asset("worldmapaliendefend/res", Format("entity_alien_defend_{0}", subType));
}

void AlienDefendTileRender::OnCreateRender(const TileAsset& asset, bool isCreateDefault) {
    DownloadedTileRender::OnCreateRender(asset, isCreateDefault);
    // Asks again and again because the answer depends on the wall's model, usually that of another
    // tile, whose health this render doesn't watch.
    if (!isCreateDefault) Tick({this, &AlienDefendTileRender::UpdateRender});
}

void AlienDefendTileRender::UpdateRender() {
    const Ptr<Node> body = BodyRender ? BodyRender->BodyParent() : nullptr;
    if (!body) return;  // a part that this version doesn't know has none
    const Ref<AlienDefendTileModel> part = Cast<AlienDefendTileModel>(Model());
    const bool isDefended = !part->IsWallFallen();
    // A body may lack some of these nodes. They are switched both ways, so the defences return if
    // the wall has health again.
    for (const char* defence : {"content/wall", "content/FangYuZhenDi_01", "content/InfantrySoldier_YeWai"})
        if (const Ptr<Node> node = body->Find(defence)) node->SetActive(isDefended);
}

namespace {

constexpr float cardSide = 92;

// Sharing the place of any part shares that of the wall, which represents the whole base.
void ShareWallPlace(BigMapTileViewTemplate& frame, const std::string& name, const AlienDefendTileModel& wall) {
    // Nothing is put between the server's text and x; with x 120 and y 340 the text ends in
    // "120:340".
    frame.ShareInfo = Format("{0} {1}{2}:{3}", name, frame.GetServerString(), wall.Location().x, wall.Location().y);
}

// Only the details tell what an attack costs.
void AwaitDetails(IconNumberButton& attackButton) {
    // ShowDetail ends this state, after a failed request as well.
    attackButton.SetInteractable(false);
    attackButton.SetSpriteName("");
    attackButton.SetNumberText("");
}

}  // namespace

// ---- the wall ----

void AlienDefendWallTileView::Open(const Ref<AlienDefendWallTileModel>& model) {
    // Any piece of the wall leads to the same window. If the map doesn't know the main wall,
    // nothing opens.
    if (const Ref<AlienDefendWallTileModel> wall =
            World().TileDetailInfoController().GetAlienDefendMainWallTileModel(model))
        ShowBigMapView<AlienDefendWallTileView>()->ShowWall(wall);
}

void AlienDefendWallTileView::OnBind(Binder& node) {
    HuntTileView::OnBind(node);
    node("Details/RewardHorizontalLayout", mReward)("Heroes", mHeroes)("Heroes/suggest_content", mSuggestContent);
}

void AlienDefendWallTileView::ShowWall(const Ref<AlienDefendWallTileModel>& wall) {
    // Set before the subscription and the request below, whose callbacks read it.
    mWall = wall;
    const std::string name = Lang::GetString("alien_defend13");  // "Alien Wall"
    ShowPrey(wall, name, AlienDefendTileRender::Body(AlienDefendTileModel::MainWall));
    ShareWallPlace(*mTemplate, name, *wall);
    AwaitDetails(*mAttackButton);
    SetWaitingVisible(true);
    // Tied to the view's disposables, so the wall's model doesn't go on calling a window that is
    // gone.
    wall->CurrentHp.Subscribe({this, &AlienDefendWallTileView::OnHpChanged}).AddTo(Disposables());
    World().TileDetailInfoController().RequestAlienDefendTileDetail(wall->LocationId, wall->ServerId,
                                                                    {this, &AlienDefendWallTileView::ShowDetail},
                                                                    {this, [this] { ShowDetail(nullptr); }});
}

// Also runs from within ShowDetail, since parsing the details tells the watchers. Health below 1
// counts as fallen and takes the attack button away.
void AlienDefendWallTileView::OnHpChanged() {
    // "Wall: {0:N0}/{1:N0}"
    ShowNote(mWall->IsFallen() ? Lang::GetString("alien_wall_destroyed")
                               : Lang::GetString("alien_defend16", mWall->CurrentHp.Value(), mWall->TotalHp));
    mAttackButton->SetActive(!mWall->IsFallen());
}

// An empty reply shows what is known of the wall already.
void AlienDefendWallTileView::ShowDetail(const SFSObject& reply) {
    SetWaitingVisible(false);
    mWall->ParseDetailInfo(reply);
    mAttackButton->SetInteractable(true);  // in other kingdoms, too: there it tells why not
    ShowStamina();
    // A rate of 0 leaves the number empty, as AwaitDetails set it.
    if (mWall->HurtRate > 0) mAttackButton->SetNumberText(Lang::GetString("alien_wall_price", mWall->HurtRate));
    // An id that is missing or no number becomes 0 and gives an empty reward row instead of a
    // card.
    const int32_t itemId = NumberOrZero(mWall->ItemId);
    const auto item = itemId > 0 ? RewardItemFactory::CreateRewardItem(itemId, mWall->ItemCount) : nullptr;
    mReward->SetRewards(item ? ItemPresenterInfoList{item} : ItemPresenterInfoList(), cardSide);
    RefList<HeroCardInfo> heroes;
    // Kinds that aren't numbers are skipped; if no hero is left, the whole section is hidden.
    for (const std::string& kind : mWall->HeroList)
        if (const auto id = ParseNumber<int32_t>(kind))
            heroes.push_back(Make<HeroCardInfo>(*id, EnumHeroDataSource::Others));
    mHeroes->SetActive(!heroes.empty());
    ShowItems<ItemPresenter>(mSuggestContent, heroes, [](ItemPresenter& card, const Ref<HeroCardInfo>& hero) {
        card.SetContext(hero);
        card.SetContextScaleSize({cardSide, cardSide});
    });
}

// The kingdom is checked first, so a visitor is told to return and isn't offered an item. The
// offer is static and needs nothing of the window that closes before it.
void AlienDefendWallTileView::OnClickAttack() {
    if (!IsLookAtCurrentBattleField() || World().DataRef().IsCrossServer())
        return ToastOf("alien_defend25");  // "Return to your own kingdom first."
    if (!mWall->IsOut) return Attack();
    CloseAlert();
    OfferMoreAttacks();
}

// He may attack more often with an item.
void AlienDefendWallTileView::OfferMoreAttacks() {
    const Ref<ItemInfo> item = Bag().EnsureGetItemById(ItemIds::OrderOfAttack);
    if (!item) return;
    UIManager::CreateCurrencyConfirmAlert(
        Lang::GetString("alien_defend17"), Lang::GetString("alien_defend18"), 1,  // "You have no attacks...", "Use"
        [item] {
            // The count is read when he presses, not when the question appears, so an item gained
            // or spent meanwhile is respected. With none left he is shown packs that contain it.
            if (item->Count.Value() > 0) return Systems().Item()->GetItemUseHandlerAgent().DoUseItem(item, "");
            PackOffers::Ask(item->Name(), PackOffers::ThoseWith(item->Id));
        },
        item->Icon());
}

// ---- the crate ----

void AlienDefendCenterTileView::Open(const Ref<AlienDefendCenterTileModel>& model) {
    ShowBigMapView<AlienDefendCenterTileView>()->ShowCrate(model);
}

void AlienDefendCenterTileView::OnBind(Binder& node) {
    HuntTileView::OnBind(node);
    node("Details/RewardHorizontalLayout", mReward);
}

void AlienDefendCenterTileView::ShowCrate(const Ref<AlienDefendCenterTileModel>& center) {
    mCrate = center;
    const std::string name = Lang::GetString("alien_defend10");  // "Alien Crate"
    ShowPrey(center, name, AlienDefendTileRender::Body(AlienDefendTileModel::Center));
    const auto wall = World().TileDetailInfoController().GetAlienDefendMainWallTileModel(center);
    // Falls back to the crate's own place when the map doesn't know the wall.
    ShareWallPlace(*mTemplate, name, wall ? static_cast<const AlienDefendTileModel&>(*wall) : *center);
    AwaitDetails(*mAttackButton);
    mStamina->SetActive(true);  // keeps its room until the price is known
    SetWaitingVisible(true);
    World().TileDetailInfoController().RequestAlienDefendTileDetail(center->LocationId, center->ServerId,
                                                                    {this, &AlienDefendCenterTileView::ShowDetail},
                                                                    {this, [this] { ShowDetail(nullptr); }});
}

// An empty reply shows what is known of the crate already.
void AlienDefendCenterTileView::ShowDetail(const SFSObject& reply) {
    constexpr size_t places = 5;
    SetWaitingVisible(false);
    mCrate->ParseDetailInfo(reply);
    // Unlike the wall's button, this one stays locked in another kingdom.
    mAttackButton->SetInteractable(IsLookAtCurrentBattleField());
    ShowStamina();
    mReward->SetRewards(mCrate->RewardInfoList, cardSide, places);
}

void AlienDefendCenterTileView::OnClickAttack() {
    if (mCrate->IsWallFallen()) return HuntTileView::OnClickAttack();
    // The question holds its own reference to the crate, as this window closes right after it is
    // asked. An unknown wall leads here too, because IsWallFallen then says false.
    UIManager::CreateConfirmAlert(Lang::GetString("alien_defend19"), [center = mCrate] {  // "The wall still stands..."
        World().TileOperationController().ShowAlienDefendWallTileView(center);
    });
    CloseAlert();
}
