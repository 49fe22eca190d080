#include "worldmap/popups/MonsterTileView.h"

#include <ranges>

#include "alliance/cooperation/tasks/AllianceTaskBoxInfoView.h"
#include "app/specs/SmallSpecs.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "worldmap/tiles/huds/TileHuds.h"

namespace {

class MonsterMoreRewardItem : public UIItem {
public:
    MonsterMoreRewardItem() { SetAsset("bigmapview/prefab/tileview/monstermorerewarditem.assetbundle"); }
    ItemPresenterInfoList Rewards;

private:
    void OnBind(Binder& node) override {
        node("Image", [this] { AllianceTaskBoxInfoView::Open(Lang::GetString("138108"), Rewards); });
    }
};

}  // namespace

std::vector<MonsterDrop> MonsterDrop::Parse(std::string_view text) {
    std::vector<MonsterDrop> drops;
    for (const auto part : std::views::split(text, ';')) {
        const std::string_view entry(part.begin(), part.end());
        const size_t colon = entry.find(':');
        const bool isCounted = colon != entry.npos;
        const std::string_view what = entry.substr(0, colon);
        const std::optional<int32_t> id = isCounted && what == "exp" ? Experience : ParseNumber<int32_t>(what);
        const std::optional<int64_t> count = isCounted ? ParseNumber<int64_t>(entry.substr(colon + 1)) : 1;
        if (id && count) drops.push_back({*id, *count});
    }
    return drops;
}

void MonsterTileView::OnBind(Binder& node) {
    TileDetailView::OnBind(node);
    node.Optional("Health/HpSlider", mHpSlider);
    node.Optional("Health/HpSlider/Text", mHpText);
    node.Optional("Health/TimeLeft", mTimeLeft);
    node.Optional("Details/RewardHorizontalLayout", _RewardHorizontalLayout);
}

void MonsterTileView::ShowMonster(const Ref<FieldMonsterTileModel>& monster, const std::string& title,
                                  const std::string& name, int32_t level) {
    AttachTo(monster, title);
    Template->SetShareInfo(name, level);
    Template->SetButtonClose(false);
    Template->SetLineActive(false);
    if (!mHpSlider) return;
    const auto showHealth = [this, monster](int32_t) {
        mHpSlider->SetValue(HealthFraction(*monster));
        mHpText->SetText(Format("{0:P1}", HealthFraction(*monster)));
    };
    monster->CurrentHp.Subscribe({this, showHealth}).AddTo(Disposables());
    mTimeLeft->SetActive(monster->RefreshTimestampInMilliSec > 0);  // else it stays
    mTimeLeft->Pattern = "(" + Lang::GetString("138106") + ")";
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    mTimeLeft->UntilMs(monster->RefreshTimestampInMilliSec);
}

void MonsterTileView::ShowBoss(const Ref<FieldMonsterTileModel>& boss, int32_t nameKey, int32_t level) {
    const std::string name = nameKey ? Lang::GetString(std::to_string(nameKey)) : "";
    ShowMonster(boss, nameKey ? Format("{0} {1} {2}", name, Lang::GetString("heroLevel_name"), level) : "", name,
                level);
    Template->SetShareActive(IsLookAtCurrentBattleField());
}

void MonsterTileView::ShowDrops(const std::vector<MonsterDrop>& drops, size_t cards, size_t firstListed) {
    constexpr Vector2 cardSize{92, 92};
    RemoveSubitemsFromNode(_RewardHorizontalLayout);
    ItemPresenterInfoList listed;
    for (size_t i = 0; i < drops.size(); ++i) {
        const Ref<ItemPresenterInfo> reward = RewardItemFactory::CreateRewardItem(drops[i].ItemId, drops[i].Count);
        if (!reward) continue;
        if (i >= firstListed) listed.push_back(reward);
        if (i >= cards) continue;
        const Ref<ItemCardWithNumber> card = AddSubitemToNode<ItemCardWithNumber>(_RewardHorizontalLayout);
        card->SetContextScaleSize(cardSize);
        card->SetContext(reward);
        card->SetNumberVisible(drops[i].ItemId == MonsterDrop::Experience);
    }
    if (drops.size() > cards) AddSubitemToNode<MonsterMoreRewardItem>(_RewardHorizontalLayout)->Rewards = listed;
}
