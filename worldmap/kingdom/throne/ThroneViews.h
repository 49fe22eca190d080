#pragma once
// The windows of the kingdom's throne.

#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "worldmap/kingdom/throne/ThroneTiles.h"

class KingGiftListModel;
struct KingTotemModel;
struct OfficersModel;

enum class EnumBigThroneStatusType { King = 0, Caption, Gift, Notice, Res };  // Caption: the offices; Res: the buffs

// King, offices, presents, notice and buffs, a tab each. A tab is made when it is first shown, and filled again
// whenever the kingdom has changed.
class BigThroneTab : public UIItem {
public:
    virtual void Fill() = 0;
};

class BigThroneStatusView : public UIActionBarBaseView {
public:
    static void Open(EnumBigThroneStatusType statusType);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnCLickedHelpItem() override;
    void SelectTab(int tab);
    void FillTab();

    int mShownTab = 0;
    bool mIsKnown = false;  // the kingdom that is shown
    Ref<Node> mTabPlace;
    Ref<StyledTabView> mMenu;
    RefList<BigThroneTab> mTabs = RefList<BigThroneTab>(5);
};

// Appoints a player who was chosen on the map, or removes the holder of an office. With `havePosition` that player
// holds one already, and gets no second.
struct BigThroneApopointView {
    static void Open(const std::string& uid, int64_t location, bool havePosition);  // nobody reads `location`
};

struct CountryChooseFlagView {
    static void Open(const std::string& curFlag);
};
struct CountryChooseTotemView {
    static void Open();
};

// The latest fights for a building.
class ThroneHistoryKingView : public UIAlertBody {
public:
    static void Open(EnumTileType tileType, int64_t locationID, const std::string& buildingName = "");
    static void Open(const SmallThroneTileModel& throne);

private:
    void OnBind(Binder& node) override;
    void Request(EnumTileType tileType, int64_t locationID, const std::string& buildingName);
    void OnReply(const SFSObject& reply, const std::string& buildingName);

    Ref<TableView> mFights;
    Ref<Node> mNoRecordText;
};

enum class ThroneRuleType { Small = 0, Big, AllianceArena };
struct SmallThroneRuleDescriptionView {
    static void Open(ThroneRuleType type);
};

struct SmallThroneStatusView {
    static void Open(const Ref<SmallThroneTileModel>& throne);
};
struct TrebuchetInfoView {
    static void Open(const Ref<TrebuchetTileModel>& trebuchet);
};
// Behind "Info" of the throne on a server of the cross arena (WorldMapCrossArenaController.h).
struct ArenaInfoView {
    static void Open();
};
