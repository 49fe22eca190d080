#pragma once
// The plates over the map's tiles. Each is kept for the next tile, so SetModel must set everything that it shows, and
// subscriptions go into WhileBound().

#include "ui/core/UIObject.h"

class BaseTileModel;
class HaveOwnerTileModel;
struct IndividuationConfigLine;
struct ITileModelMonsterPointComponent;

std::string NameOfHolder(const HaveOwnerTileModel& tile);              // Bob, or #12  Bob for one from another kingdom
float HealthFraction(const ITileModelMonsterPointComponent& monster);  // 0 to 1, whatever the server told

class ITileHud : public UIItem {
public:
    virtual void SetModel(const Ref<BaseTileModel>& model) = 0;

protected:
    // The name's background, and an ornament over it. Without a row it is the plain one.
    static void ShowNameplate(Ptr<const IndividuationConfigLine> row, Ptr<AdvancedImage> plate,
                              Ptr<AdvancedImage> ornament);
};

// A monster's level, and its health where the template has a bar.
class MonsterLevelHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

protected:
    virtual std::optional<int32_t> LevelOf(int32_t monsterId) const = 0;
    void OnBind(Binder& node) override;

    const char* mHealthPattern = "{0:P1}";

private:
    std::string LevelTextOf(const Ref<BaseTileModel>& model) const;

    Ref<Node> mLevelBackground;
    Ref<StyledText> mLevelText, mHpText;
    Ref<Slider> mHpSlider;
};

class BigMapMonsterHud : public MonsterLevelHud {
    std::optional<int32_t> LevelOf(int32_t monsterId) const override;
};

class BigMapWorldBossHud : public MonsterLevelHud {
    std::optional<int32_t> LevelOf(int32_t monsterId) const override;
};

// Also shows the time until the giant leaves, if it does.
class LargeMonsterHud : public MonsterLevelHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

private:
    std::optional<int32_t> LevelOf(int32_t monsterId) const override;
    void OnBind(Binder& node) override;

    Ref<Node> mTimePart;
    Ref<CountdownLabel> mTimeLeft;
};

// Shows who gathers in the field.
class BigMapResourceTopHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mHolderMark;
};

// The state of a contested building, and how long that lasts.
class BigMapCountDownHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mBackground;
    Ref<StyledText> mTitleText;
    Ref<CountdownLabel> mTimeText;
};

// ---- for the plates of other kinds of tiles to derive from ----

class BigMapSimpleNameHudStyle : public ITileHud {
protected:
    BigMapSimpleNameHudStyle() { SetAsset("bigmapview/prefab/hud/bigmapsimplenamehudstyle.assetbundle"); }
    void OnBind(Binder& node) override;

    Ref<StyledText> mNameText;
};
