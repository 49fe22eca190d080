/*
 * Fills the pop-ups of monsters, bosses and event prey on top of the tile detail view.
 * ShowMonster, called directly or through ShowBoss or ShowPrey, attaches the tile and follows the
 * player's stamina and the monster's health; the drops are added by separate calls. Templates may
 * lack some parts, so the health and stamina bars are wired up only where they exist. For prey,
 * ShowStamina works out the price of a march and keeps it, and a press on the attack button
 * compares the player's stamina with it before marching.
 */
#include "worldmap/popups/MonsterTileView.h"

#include <ranges>

#include "app/specs/SmallSpecs.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/BarFill.h"
#include "ui/items/AllianceTaskBoxInfoView.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/popups/TileDetailViewHelper.h"
#include "worldmap/tiles/huds/TileHuds.h"

namespace {

// The button behind the drop cards. Its handler reads Rewards when pressed, so the list can be
// assigned after the item has been added to its node.
class MonsterMoreRewardItem : public UIItem {
public:
    ItemPresenterInfoList Rewards;

private:
    void OnBind(Binder& node) override {
        node("Image", [this] { AllianceTaskBoxInfoView::Open(Lang::GetString(Lang::RewardsInside), Rewards); });
    }
};

}  // namespace

// Reads entries separated by semicolons, each an id with an optional count.
// "200001;200002:3;exp:500" gives {200001, 1}, {200002, 3} and {6, 500}. An entry whose id or
// count can't be read is left out, and the others still count.
std::vector<MonsterDrop> MonsterDrop::Parse(std::string_view text) {
    std::vector<MonsterDrop> drops;
    for (const auto part : std::views::split(text, ';')) {
        const std::string_view entry(part.begin(), part.end());
        const size_t colon = entry.find(':');
        const bool isCounted = colon != entry.npos;
        // Without a colon the position is npos, and substr then takes the whole entry as the id.
        const std::string_view what = entry.substr(0, colon);
        const std::optional<int32_t> id = isCounted && what == "exp" ? Experience : ParseNumber<int32_t>(what);
        const std::optional<int64_t> count = isCounted ? ParseNumber<int64_t>(entry.substr(colon + 1)) : 1;
        if (id && count) drops.push_back({*id, *count});
    }
    return drops;
}

void MonsterTileView::OnBind(Binder& node) {
    TileDetailView::OnBind(node);
    // These parts may be missing. ShowMonster tests only Health and the stamina slider, so a
    // template with Health also needs its slider, text and time label, and one with the stamina
    // slider needs its text.
    node.Optional("Health", mHealth);
    node.Optional("Health/HpSlider", mHpSlider);
    node.Optional("Health/HpSlider/Text", mHpText);
    node.Optional("Health/TimeLeft", mTimeLeft);
    node.Optional("Details/RewardHorizontalLayout", mDropCards);
    node.Optional("Monster/m_layerMonster3D", mMonsterModel);
    node.Optional("Stamina/TiliSlider", mStaminaSlider);
    node.Optional("Stamina/TiliSlider/Text", mStaminaText);
    node.Optional("Stamina/AddButton", &MonsterTileView::OpenStaminaItems);
}

void MonsterTileView::ShowMonster(const Ref<BaseTileModel>& monster, const std::string& title, const std::string& name,
                                  int32_t level) {
    AttachTo(monster, title);
    mTemplate->SetShareInfo(name, level);
    mTemplate->SetButtonClose(false);
    mTemplate->SetLineActive(false);
    if (mStaminaSlider) PlayerStamina().Subscribe({this, &MonsterTileView::UpdateStamina}).AddTo(Disposables());
    // Null for a tile that has no health, which then hides the bar and ends the set-up here.
    auto* health = monster->As<ITileModelMonsterPointComponent>();
    if (mHealth) mHealth->SetActive(health);
    if (!mHealth || !health) return;
    // The callback holds the monster as well, because health is just a raw pointer into that
    // model. The fraction is worked out from the model each time instead of from the value passed
    // in.
    const auto showHealth = [this, monster, health](int32_t) {
        mHpSlider->SetValue(HealthFraction(*health));
        mHpText->SetText(HealthText(*health));
    };
    health->CurrentHp.Subscribe({this, showHealth}).AddTo(Disposables());
    mTimeLeft->SetActive(monster->RefreshTimestampInMilliSec > 0);  // else the monster stays for good
    mTimeLeft->Pattern = "(" + Lang::GetString(Lang::TimeLeft) + ")";
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    // Like its picture on the map. Some monsters stay until the server takes them away.
    const auto closeWhenGone = [this, monster] {
        // The end of the countdown alone doesn't close the pop-up; the tile must also count as
        // gone. A monster without an end time has 0 here, so its moment is long past, yet its
        // pop-up stays while the tile is valid.
        if (!monster->IsValideToPresent()) CloseAlert();
    };
    mTimeLeft->UntilMs(monster->RefreshTimestampInMilliSec + 1, {this, closeWhenGone});  // until then it still stands
}

// A total below 1 means that the health isn't known yet, so the bar gets no text instead of a
// misleading percentage.
std::string MonsterTileView::HealthText(const ITileModelMonsterPointComponent& health) const {
    return health.TotalHp < 1 ? "" : Format("{0:P1}", HealthFraction(health));  // it may come with the details
}

// The key is a number whose digits are the name's text key. With 0, both the title and the shared
// name stay empty.
void MonsterTileView::ShowBoss(const Ref<FieldMonsterTileModel>& boss, int32_t nameKey, int32_t level) {
    const std::string name = nameKey ? Lang::GetString(std::to_string(nameKey)) : "";
    ShowMonster(boss, nameKey ? Format("{0} {1} {2}", name, Lang::GetString("heroLevel_name"), level) : "", name,
                level);
    mTemplate->SetShareActive(IsLookAtCurrentBattleField());
}

void MonsterTileView::ShowModel(const TileAsset& body, ModelImage::Pose pose) {
    if (!body) return;
    mMonsterModel->ViewType = EnumRTViewType::BIG_MAP_MONSTER;
    mMonsterModel->Pixels = {520, 400};
    mMonsterModel->ShowModel({body->Locator, body->AssetName}, pose);
}

// ---- what it drops ----

void MonsterTileView::ShowDrops(const std::vector<MonsterDrop>& drops, size_t cards, size_t firstListed) {
    // Drops for which no reward can be made are left out before counting, so the choice between
    // cards and button rests on what can be shown.
    ItemPresenterInfoList rewards;
    for (const MonsterDrop& drop : drops)
        if (const Ref<ItemPresenterInfo> reward = RewardItemFactory::CreateRewardItem(drop.ItemId, drop.Count))
            rewards.push_back(reward);
    ShowDrops(rewards, cards, firstListed);
}

// Clears the earlier cards first, so it may be called again with other drops. Six drops with four
// cards and firstListed 0 give four cards and a button that lists all six; with firstListed 4 it
// lists the last two. With no more drops than cards there is no button. firstListed must not
// exceed the number of drops.
void MonsterTileView::ShowDrops(const ItemPresenterInfoList& drops, size_t cards, size_t firstListed) {
    constexpr Vector2 cardSize{92, 92};
    RemoveSubitemsFromNode(mDropCards);
    for (const Ref<ItemPresenterInfo>& drop : drops | std::views::take(cards)) {
        const Ref<ItemCardWithNumber> card = AddSubitemToNode<ItemCardWithNumber>(mDropCards);
        card->SetContextScaleSize(cardSize);
        card->SetContext(drop);
        card->SetNumberVisible(drop->RewardType == EnumRewardType::R_EXP);
    }
    if (drops.size() <= cards) return;
    const auto more = AddSubitemToNode<MonsterMoreRewardItem>(mDropCards);
    more->Rewards.assign(drops.begin() + static_cast<ptrdiff_t>(firstListed), drops.end());
}

// ---- his stamina ----

ReactiveProperty<int32_t>& MonsterTileView::PlayerStamina() {
    return World().DataRef().CurrentPlayerWorldInfo()->Stamina;
}

void MonsterTileView::UpdateStamina(int32_t stamina) {
    // The maximum is read anew at each change of the stamina, so text and bar use the same current
    // limit.
    const int32_t maxStamina = Systems().Player()->WorldInfoDataProvider.GetStaminaMax();
    mStaminaText->SetText(Format("{0}/{1}", stamina, maxStamina));
    mStaminaSlider->SetValue(BarFill::Share(stamina, maxStamina));
}

void MonsterTileView::OpenStaminaItems() {
    CloseAlert();
    Systems().Item()->ShowUsePowerToolView();
}

// When it returns false, this pop-up has already been closed by OpenStaminaItems, so the caller
// should do nothing more with it.
bool MonsterTileView::CheckStamina(int32_t needed) {
    if (PlayerStamina().Value() >= needed) return true;
    ToastOf("E100047");  // "You don't have enough stamina."
    OpenStaminaItems();
    return false;
}

// ---- what events let players hunt ----

void HuntTileView::OnBind(Binder& node) {
    MonsterTileView::OnBind(node);
    node("NoteText", mNoteText)("Stamina", mStamina);
    // A press goes through two virtual steps: OnClickAttack checks the stamina, and Attack sends
    // the march. A subclass can replace either one.
    node("AttackButton", mAttackButton, [this] { OnClickAttack(); });
}

void HuntTileView::ShowPrey(const Ref<BaseTileModel>& prey, const std::string& name, const TileAsset& body,
                            ModelImage::Pose pose) {
    // Level 0 keeps "Lv." out of the shared text. This call comes before ShowStamina, whose price
    // is that of a march to the attached tile.
    ShowMonster(prey, name, name, 0);
    mTemplate->SetShareActive(IsLookAtCurrentBattleField());
    ShowModel(body, pose);
    ShowStamina();
    mAttackButton->SetInteractable(IsLookAtCurrentBattleField());
}

void HuntTileView::ShowStamina() {
    // Kept for OnClickAttack, so the price checked at the press is the one last shown. A free
    // march hides the stamina part and the button's icon.
    mNeededStamina = WorldMapConfigStaminaSpec::CalcUseStaminaForTileMarch(World(), CurTileModel(), {});
    const bool isFree = mNeededStamina == 0;
    mStamina->SetActive(!isFree);
    mAttackButton->SetSpriteName(isFree ? "" : "tile_stamina");
    mAttackButton->SetNumberText(isFree ? Lang::GetString(Lang::Free) : std::to_string(mNeededStamina));
}

void HuntTileView::ShowNote(const std::string& text) {
    mNoteText->SetActive(!text.empty());
    mNoteText->SetText(text);
}

void HuntTileView::OnClickAttack() {
    if (CheckStamina(mNeededStamina)) Attack();
}

void HuntTileView::Attack() { TileDetailViewHelper::ShowMarchView(*this); }

// Looks only at the player's own marches to this tile's location, on their way out or back.
bool HuntTileView::HasMarchUnderWay() const {
    const WorldMapMarchController& marches = World().MarchController();
    const int64_t place = CurTileModel()->LocationId;
    return marches.GetMyAnyMarchQueneEntry(place, EnumMarchState::StateMarch) ||
           marches.GetMyAnyMarchQueneEntry(place, EnumMarchState::StateReturn);
}
