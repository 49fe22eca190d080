/*
 * Fills the plates over map tiles from the tiles' models. OnBind looks up a plate's nodes, and
 * SetModel then writes one tile's data into them. Plates that follow a changing value first call
 * EndBinding to drop the last tile's subscription, then subscribe anew for as long as they are
 * bound. The monster plates share one SetModel, which asks the virtual LevelOf for the level, so
 * they differ mainly in the table they read.
 */
#include "worldmap/tiles/huds/TileHuds.h"

#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/combat/MonsterTables.h"
#include "config/general/PlayerTables.h"
#include "engine/device/Device.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/contested/ContestedTile.h"
#include "worldmap/core/tiles/TileModels.h"

namespace {
// Works for a table whose rows have a Level. An id without a row gives nullopt, which the plate
// treats as having no level.
template <class Table>
std::optional<int32_t> LevelIn(int32_t monsterId) {
    const auto row = Table::GetDataById(monsterId);
    return row ? std::optional(row->Level) : std::nullopt;
}
}  // namespace

std::string NameOfHolder(const HaveOwnerTileModel& tile) {
    if (!tile.HasOwner()) return Lang::GetString(Lang::Nobody);
    const std::string lord = AsTyped(tile.OwnerName);
    return tile.OccupiedServerId.empty() ? lord : Format("#{0}  {1}", tile.OccupiedServerId, lord);
}

float HealthFraction(const ITileModelMonsterPointComponent& monster) {
    // With a total of 0 the division could give NaN, which clamping doesn't mend.
    if (monster.TotalHp <= 0) return 0;
    // 30 of 100 gives 0.3, and 150 of 100 gives 1.
    return std::clamp(static_cast<float>(monster.CurrentHp.Value()) / static_cast<float>(monster.TotalHp), 0.0f, 1.0f);
}

void ITileHud::ShowNameplate(Ptr<const IndividuationConfigLine> row, Ptr<AdvancedImage> plate,
                             Ptr<AdvancedImage> ornament) {
    const bool hasOrnament = row && !row->Pic_2.empty();
    plate->SetSprite(SpriteCollectionManager::GetSprite(row ? std::string(row->Pic) : "World_NameBg"));
    // Switched off when the row has no second picture, or the last tile's ornament would stay.
    ornament->SetActive(hasOrnament);
    if (hasOrnament) ornament->SetSprite(SpriteCollectionManager::GetSprite(std::string(row->Pic_2)));
}

// ---- monsters ----

void MonsterLevelHud::OnBind(Binder& node) {
    node("ScaleRoot/BgImage", mLevelBackground);
    node("ScaleRoot/BgImage/LevelText", mLevelText);
    // A template without a health bar leaves these two empty, so SetModel checks them before use.
    node.Optional("ScaleRoot/HpSlider", mHpSlider);
    node.Optional("ScaleRoot/HpSlider/HpText", mHpText);
}

void MonsterLevelHud::SetModel(const Ref<BaseTileModel>& model) {
    // Comes first, or the last monster's health would go on moving this bar.
    EndBinding();
    const std::string levelText = LevelTextOf(model);
    mLevelText->SetText(levelText);
    mLevelBackground->SetActive(!levelText.empty());

    if (!mHpSlider) return;
    const Ref<FieldMonsterTileModel> monster = Cast<FieldMonsterTileModel>(model);
    // A tile that is no field monster hides a bar left over from one that was.
    mHpSlider->SetActive(bool(monster));
    if (!monster) return;
    // Ignores the value passed in, since the fraction needs both the current and the total health
    // from the model.
    const auto showHealth = [this, monster](int32_t) {
        mHpSlider->SetValue(HealthFraction(*monster));
        if (mHpText) mHpText->SetText(Format(mHealthPattern, HealthFraction(*monster)));
    };
    monster->CurrentHp.Subscribe({this, showHealth}).AddTo(WhileBound());
}

// Where there is no level, developers read what kind of tile it is.
std::string MonsterLevelHud::LevelTextOf(const Ref<BaseTileModel>& model) const {
    const Ptr<FieldMonsterTileModel> monster = Cast<FieldMonsterTileModel>(model);
    const std::optional<int32_t> level = monster ? LevelOf(monster->MonsterId) : std::nullopt;
    if (level) return std::to_string(*level);
    // The empty text also makes SetModel hide the level's background.
    if (!Device::IsDebugBuild()) return "";
    // An unsupported tile keeps its real type apart from TileType, so that one is named here.
    const Ptr<UnsupportedTileModel> unknown = Cast<UnsupportedTileModel>(model);
    return EnumText(unknown ? static_cast<EnumTileType>(unknown->OriginalTileType) : model->TileType);
}

// The same id means a different row in each table, so a plate has to match its kind of monster.
std::optional<int32_t> BigMapMonsterHud::LevelOf(int32_t id) const { return LevelIn<Field_Monster_FancyConfig>(id); }
std::optional<int32_t> BigMapWorldBossHud::LevelOf(int32_t id) const { return LevelIn<World_BossConfig>(id); }
std::optional<int32_t> LargeMonsterHud::LevelOf(int32_t id) const { return LevelIn<Largemoster_MapmailConfig>(id); }

void LargeMonsterHud::OnBind(Binder& node) {
    // The base binds the nodes that its own SetModel writes to.
    MonsterLevelHud::OnBind(node);
    node("ScaleRoot/stateBg", mTimePart);
    node("ScaleRoot/stateBg/stateLabel", mTimeLeft);
}

void LargeMonsterHud::SetModel(const Ref<BaseTileModel>& model) {
    MonsterLevelHud::SetModel(model);
    // A timestamp of 0 means that no end is set, and the clock's part is hidden.
    mTimePart->SetActive(model->RefreshTimestampInMilliSec > 0);
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    mTimeLeft->UntilMs(model->RefreshTimestampInMilliSec);
}

// ---- others ----

void BigMapResourceTopHud::OnBind(Binder& node) { node("IconImage", mHolderMark); }

void BigMapResourceTopHud::SetModel(const Ref<BaseTileModel>& model) {
    // Indexed by EnumTileOwnerType, so the order has to match the enum. PlayerNone has no sign and
    // must not get here.
    static constexpr const char* signs[] = {"world_occupy_self", "world_occupy_alliance", "world_occupy_other"};
    EndBinding();
    const Ref<HaveOwnerTileModel> field = Cast<HaveOwnerTileModel>(model);
    const auto showOwner = [this, field](const std::string&) {
        const bool isHeld = field->TileOwnerType != EnumTileOwnerType::PlayerNone;
        mHolderMark->SetActive(isHeld);
        if (isHeld)
            mHolderMark->SetSprite(
                SpriteCollectionManager::GetSprite(signs[static_cast<size_t>(field->TileOwnerType)]));
    };
    // The name's change is only the signal. The sign comes from TileOwnerType, which therefore has
    // to be up to date when the name changes.
    field->ReactiveOwnerName.Subscribe({this, showOwner}).AddTo(WhileBound());
}

void BigMapCountDownHud::OnBind(Binder& node) {
    node("Image", mBackground);
    node("Image/TitleText", mTitleText);
    node("Image/TimeText", mTimeText);
}

void BigMapCountDownHud::SetModel(const Ref<BaseTileModel>& model) {
    // The tile has to implement IContestedTile. Its state is read once for each call.
    const ContestState state = model->As<IContestedTile>()->State();
    // Both texts are children of this image, so a state without a title hides them too.
    mBackground->SetActive(!state.Title.empty());
    state.ShowOn(*mTitleText, *mTimeText);
}

// Binds the name only; a derived plate writes it in its own SetModel.
void BigMapSimpleNameHudStyle::OnBind(Binder& node) { node("ScaleRoot/nameLabel", mNameText); }
