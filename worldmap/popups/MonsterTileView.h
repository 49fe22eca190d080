#pragma once
// What the pop-ups of monsters, bosses and chests share: a name and level, and where the template has them, its model,
// health, the time until it leaves, what it drops, and the player's stamina.

#include "ui/display/ModelImage.h"
#include "ui/items/ItemPresenterInfo.h"
#include "worldmap/popups/TileDetailView.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"

struct MonsterDrop {
    static constexpr int32_t Experience = 6;  // EnumRewardType::R_EXP; items have far higher ids
    int32_t ItemId = 0;
    int64_t Count = 1;

    bool operator==(const MonsterDrop&) const = default;
    static std::vector<MonsterDrop> Parse(std::string_view text);  // 200001;200002:3;exp:500
};

class MonsterTileView : public TileDetailView {
protected:
    void OnBind(Binder& node) override;
    void OnDetailFailed() override { SetWaitingVisible(false); }  // it can be fought all the same

    void ShowMonster(const Ref<BaseTileModel>& monster, const std::string& title, const std::string& name,
                     int32_t level);
    void ShowBoss(const Ref<FieldMonsterTileModel>& boss, int32_t nameKey, int32_t level);  // nameKey 0: unknown
    void ShowModel(const TileAsset& body, ModelImage::Pose pose = {});
    virtual std::string HealthText(const ITileModelMonsterPointComponent& health) const;  // on its bar
    // The first ones as cards; if there are more, a button behind them that lists those from `firstListed` on.
    void ShowDrops(const ItemPresenterInfoList& drops, size_t cards, size_t firstListed = 0);
    void ShowDrops(const std::vector<MonsterDrop>& drops, size_t cards, size_t firstListed = 0);
    void ShowFirstDrops(std::vector<MonsterDrop> drops, size_t cards) {  // without that button
        drops.resize(std::min(drops.size(), cards));
        ShowDrops(drops, cards);
    }

    static ReactiveProperty<int32_t>& PlayerStamina();
    void OpenStaminaItems();            // opens what restores it
    bool CheckStamina(int32_t needed);  // false: he has too little, which he is told, and sees what restores it

private:
    void UpdateStamina(int32_t stamina);

    Ref<ModelImage> mMonsterModel;
    Ref<Slider> mHpSlider, mStaminaSlider;
    Ref<StyledText> mHpText, mStaminaText;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mHealth, mDropCards;
};

// What events let players hunt. Its template is `hunttileview`, or made of that.
class HuntTileView : public MonsterTileView {
protected:
    void OnBind(Binder& node) override;

    void ShowPrey(const Ref<BaseTileModel>& prey, const std::string& name, const TileAsset& body,
                  ModelImage::Pose pose = {});
    void ShowStamina();                      // what a march there costs; again once the tile's detail states it
    void ShowNote(const std::string& text);  // under its picture
    virtual void OnClickAttack();            // attacks if he has enough stamina
    virtual void Attack();
    bool HasMarchUnderWay() const;  // there or back: some prey takes one march at a time

    Ref<IconNumberButton> mAttackButton;
    Ref<Node> mStamina;

private:
    int32_t mNeededStamina = 0;
    Ref<StyledText> mNoteText;
};
