/*
 * Reads the centre and the bunkers of the big smash from the server's data, fills the plates over
 * them and shows the pop-up for both. The pop-up uses one set of labels: ShowCity() and
 * ShowTower() put their own titles and values into it. The centre's defence changes without new
 * data from the server, as the model derives it from a start value, a start time and a loss per
 * second. The open pop-up therefore asks for it again each second.
 */
#include "worldmap/bigsmash/BigSmashTiles.h"

#include "activities/alliances/bigsmash/BigSmashDataProvider.h"
#include "city/buildings/BuildingUtils.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/popups/TileDetailViewHelper.h"

using namespace TileDetailViewHelper;

// ---- the centre ----

void BigSmashCityTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    SkinId = reader.EnsureGetInt("skin_id");
    Level = reader.EnsureGetInt("skin_lv");
    MaxQueue = reader.EnsureGetInt("smash_q");
    MaxHp = reader.EnsureGetInt("mmhp");
    CurHp = reader.EnsureGetInt("mchp");
    SoliderNum = reader.EnsureGetInt("smash_n");
    MaxDefence = reader.EnsureGetInt("smash_d");
    // Not the defence of this moment but its value at mLossStartTime. CurDefence() needs it
    // together with the two fields below, so all three must come from the same data.
    mDefenceAtStart = reader.EnsureGetInt("smash_c_d");
    mLossStartTime = reader.EnsureGetInt("bg_time");
    mDefenceLossPerSecond = reader.EnsureGetInt("smash_sec_d");
    // AddReward() appends, so a second Parse() of the same model would list the rewards twice
    // without this. A missing array counts as an empty one.
    RewardInfo.clear();
    for (const Ref<IDataReader>& reward : reader.GetArray("reward").value_or(IDataReader::List::value_type()))
        AddReward(static_cast<EnumRewardType>(reward->EnsureGetInt("type")), reward->GetObject("value"));
}

// Skips an entry that has no value object, a type that IsNamed() rejects, or no result from the
// factory. RewardInfo thus holds no empty references, and one odd entry doesn't cost the others.
void BigSmashCityTileModel::AddReward(EnumRewardType type, const Ref<IDataReader>& value) {
    if (!value || !IsNamed(type)) return;
    if (const auto reward = RewardItemFactory::CreateRewardItem(type, value->EnsureGetInt("num"),
                                                                std::to_string(value->EnsureGetInt("id"))))
        RewardInfo.push_back(reward);
}

// With 1000 at the start and a loss of 3 per second, 700 are left after 100 seconds. After 400
// seconds the sum would be -200, which becomes 0.
int32_t BigSmashCityTileModel::CurDefence() const {
    // Without a start time, the whole world time would count as elapsed and the defence would drop
    // to 0 at once.
    if (mDefenceLossPerSecond < 1 || mLossStartTime < 1) return mDefenceAtStart;
    // A start that is still ahead counts as 0 seconds, or the defence would rise above its start
    // value. The 64-bit type also keeps the product below from overflowing: 100,000 per second
    // over 30,000 seconds is already too much for 32 bits.
    const int64_t seconds = std::max<int64_t>(TimeHelper::GetWorldTimestampInSec() - mLossStartTime, 0);
    return static_cast<int32_t>(std::max<int64_t>(mDefenceAtStart - mDefenceLossPerSecond * seconds, 0));
}

TileAsset BigSmashCityTileRender::AssetOf(const BigSmashCityTileModel& city) const {
    return BuildingUtils::GetMainBuildRenderBundleAssetName_World(city.Level, city.SkinId, /*withSetting=*/true);
}

void BigMapBigSmashCityHud::OnBind(Binder& node) {
    node("PlayerNameText", mPlayerNameText)("Bottom/LevelImage/LevelNumberText", mLevelNumberText);
}

// The number on the plate is the event's stage from the player's data, not the Level of the tile,
// so the model isn't needed. EndBinding() comes before the new subscription, so that repeated
// calls don't pile them up.
void BigMapBigSmashCityHud::SetModel(const Ref<BaseTileModel>&) {
    EndBinding();
    mPlayerNameText->SetText(Lang::GetString("pve_event_30"));  // "Centre"
    Systems()
        .Player()
        ->BigSmashDataProvider.CurCustom
        .Subscribe({this, [this](int32_t stage) { mLevelNumberText->SetText(std::to_string(stage)); }})
        .AddTo(WhileBound());
}

// ---- bunkers ----

void BigSmashTowerTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    MaxQueue = reader.EnsureGetInt("smash_q");
    SoliderNum = reader.EnsureGetInt("smash_n");
    Range = reader.EnsureGetInt("range");
}

void BigMapBigSmashTowerHud::SetModel(const Ref<BaseTileModel>& model) {
    if (const auto tower = Cast<BigSmashTowerTileModel>(model)) mNameText->SetText(AsTyped(tower->OwnerName));
}

// The render refreshes its plates when the model changes, so this also runs when a bunker loses
// its holder. The old plate must then be destroyed, or it would go on naming someone.
void BigSmashTowerTileRender::OnCreateNameHud(Ref<ITileHud>& hud) {
    const Ptr<BigSmashTowerTileModel> tower = Cast<BigSmashTowerTileModel>(Model());
    if (tower && tower->TileOwnerType != EnumTileOwnerType::PlayerNone)
        DownloadedTileRender::OnCreateNameHud(hud);
    else
        DestroyHud(hud);
}

// ---- their pop-up ----

void BigMapBigSmashTileView::OpenCity(const Ref<BigSmashCityTileModel>& model) {
    ShowBigMapView<BigMapBigSmashTileView>()->ShowCity(model);
}
void BigMapBigSmashTileView::OpenTower(const Ref<BigSmashTowerTileModel>& model) {
    ShowBigMapView<BigMapBigSmashTileView>()->ShowTower(model);
}

void BigMapBigSmashTileView::OnBind(Binder& node) {
    TileDetailView::OnBind(node);
    node("Details/Garrison/Title", mGarrisonTitle)("Details/Garrison/Value", mGarrisonValue);
    // "Defence" for the centre, but the holder's name for a bunker.
    node("Details/Defence/Title", mDefenceTitle)("Details/Defence/Value", mDefenceValue);
    node("RewardRoot", mRewardPart)("RewardRoot/RewardHorizontalLayout", mRewards)("DesText", mMarchLimitText);
}

void BigMapBigSmashTileView::ShowCity(const Ref<BigSmashCityTileModel>& city) {
    constexpr size_t places = 4;
    constexpr float cardSide = 84;
    AttachTo(city, Lang::GetString("pve_event_30"));           // "Centre"
    mGarrisonTitle->SetText(Lang::GetString("pve_event_28"));  // "Garrison"
    mGarrisonValue->SetText(Format("{0}/{1}", city->CurHp, city->MaxHp));
    mDefenceTitle->SetText(Lang::GetString("pve_event_29"));  // "Defence"
    // Holds a reference to the model, which keeps it alive as long as the timer needs it.
    // MaxDefence is read anew as well, so later data shows up without reopening.
    const auto showDefence = [this, city] {
        mDefenceValue->SetText(Format("{0}/{1}", city->CurDefence(), city->MaxDefence));
    };
    // Fills the label at once instead of leaving it to the timer's first tick.
    showDefence();
    Timer::Every(1, {this, showDefence}).AddTo(Disposables());
    // "You can have {0} {0:march|marches} here at a time."
    mMarchLimitText->SetText(Lang::GetString("pve_event_31", city->MaxQueue));
    mRewards->SetRewards(city->RewardInfo, cardSide, places);

    mButtons->Clear();
    // The centre offers the same three actions whoever owns it, unlike a bunker.
    AddAction("108722", ShowScoutView);      // "Scout"
    AddAction("108607", ShowMarchView);      // "Attack"
    AddAction("108726", ShowMassMarchView);  // "Rally"
}

void BigMapBigSmashTileView::ShowTower(const Ref<BigSmashTowerTileModel>& tower) {
    using enum EnumTileOwnerType;
    AttachTo(tower, Lang::GetString("110081"));  // "Turret"
    // ShowCity() doesn't switch these two parts on again, so a view that has shown a bunker can't
    // be reused for the centre.
    mRewardPart->SetActive(false);
    mMarchLimitText->SetActive(false);
    mGarrisonTitle->SetText(Lang::GetString("108715"));  // "Soldiers"
    mGarrisonValue->SetText(std::to_string(tower->SoliderNum));
    mDefenceTitle->SetText(Lang::GetString("110082"));  // "Held by"
    mDefenceValue->SetText(tower->TileOwnerType == PlayerNone ? "~" : AsTyped(tower->OwnerName));

    mButtons->Clear();
    const bool isOwn = tower->TileOwnerType == PlayerSelf;
    if (isOwn) AddAction("108725", SendTroopsBack);  // "Return"
    // The holder can call troops back and look at them, and an ally can only look. Everyone else
    // gets the hostile buttons, also when nobody holds the bunker.
    if (isOwn || tower->TileOwnerType == PlayerAlliance) {
        AddAction("108724", ShowOccupiedTroopInfo);  // "Troops"
    } else {
        AddAction("108607", ShowMarchView);      // "Attack"
        AddAction("108726", ShowMassMarchView);  // "Rally"
        AddAction("108722", ShowScoutView);      // "Scout"
    }
}
