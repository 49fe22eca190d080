#pragma once
// The player picks a kind of target and its level, and the map flies to the nearest one. What he picked last is kept.

#include "ui/alerts/UIAlertBody.h"
#include "worldmap/TileType.h"

class CountdownLabel;
class SlideBarWithButton;
class UIActionBarBaseView;

struct BigMapSearchItemInfo {
    EnumTileType SearchItemType;
    int32_t ResType, MonsterType;    // as in WorldFindMonsterCommand
    const char *IconName, *NameKey;  // the key is also what is kept
    int32_t MinLevel, MaxLevel;
};

class BigMapSearchView : public UIAlertBody {
public:
    static void Open(Ptr<UIActionBarBaseView> over);

private:
    enum Tab { Monsters = 0, Resources, Activities, Weather, TabCount };
    using Levels = OrderedMap<std::string, int32_t>;

    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void FollowGuide();

    void LoadEvents();
    void AddEvents();
    void LoadTab(int32_t tab);
    void OnTabChanged(int32_t tab);
    void ShowTab();
    void ShowLevels();
    void OnClickTarget(const BigMapSearchItemInfo& info);
    void OnLevelChanged(int32_t level);

    void OnClickSearch();
    void ShowFound(int64_t locationId);

    void ShowHunts();
    void OnClickMonsterReward();
    void ShowNextWeather();

    std::array<std::vector<BigMapSearchItemInfo>, TabCount> mLists;
    std::optional<BigMapSearchItemInfo> mTarget;
    int32_t mTab = Monsters;  // a Tab
    std::string mTargetKey;   // the NameKey of the picked one
    Levels mKeptLevels;       // by the target's key

    Ref<StyledTabView> mTabs;
    Ref<TableView> mTargets;
    Ref<Node> mRewardBox, mLampRow, mLevelRow, mSearchButton;
    RefList<AdvancedImage> mLamps;
    Ref<CountdownLabel> mRewardTimeText;
    Ref<StyledText> mWeatherTime, mHighestLevelText;
    Ref<SlideBarWithButton> mSlider;
};
