#pragma once
// What the pop-ups of monsters and bosses share: a name and level, and where the template has them, health, the time until
// it leaves, and what it drops.

#include "ui/items/ItemPresenterInfo.h"
#include "worldmap/popups/TileDetailView.h"

struct MonsterDrop {
    static constexpr int32_t Experience = 6;
    int32_t ItemId = 0;
    int64_t Count = 1;

    bool operator==(const MonsterDrop&) const = default;
    static std::vector<MonsterDrop> Parse(std::string_view text);  // 200001;200002:3;exp:500
};

class MonsterTileView : public TileDetailView {
protected:
    using TileDetailView::TileDetailView;
    void OnBind(Binder& node) override;
    void OnDetailFailed() override { SetWaitingVisible(false); }  // it can be fought all the same

    void ShowMonster(const Ref<FieldMonsterTileModel>& monster, const std::string& title, const std::string& name,
                     int32_t level);
    void ShowBoss(const Ref<FieldMonsterTileModel>& boss, int32_t nameKey, int32_t level);
    // The first ones as cards; if there are more, a button behind them that lists those from `firstListed` on.
    void ShowDrops(const std::vector<MonsterDrop>& drops, size_t cards, size_t firstListed = 0);
    void ShowFirstDrops(std::vector<MonsterDrop> drops, size_t cards) {  // without that button
        drops.resize(std::min(drops.size(), cards));
        ShowDrops(drops, cards);
    }

private:
    Ref<Slider> mHpSlider;
    Ref<StyledText> mHpText;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> _RewardHorizontalLayout;
};
