#pragma once
// An entry on the alliance's home screen, such as its shop: a tap opens it, and a badge shows that something waits
// there.

#include "engine/reactive/ReactiveProperty.h"
#include "ui/core/UIObject.h"

class UIRedPointDigital;

// The home screen has a cell for each but the members, the comment board and the chests, which open from elsewhere.
// What AllianceFunCell does for the last two is for cells that may return.
enum class FunCellType : int32_t {
    Type_AllianceInfoMembersView = 0,
    Type_AllianceWarView,
    Type_AllianceTerritoryView,
    Type_AllianceScienceView,
    Type_AllianceShopView,
    Type_AllianceHelpView,
    Type_ChatView,
    Type_AllianceBOSS,
    Type_AllianceInternalRanking,
    Type_AllianceChest = 14,  // nothing depends on the numbers
    Type_AllianceTask,
    Type_AllianceGift,
    Type_AllianceFriend
};

struct AllianceFuncCellData {
    std::string title, icon, bg;  // a text's key, and sprites; it may have no decoration
    FunCellType type;
};

class AllianceFunCell : public UIItem {
public:
    void Binding(const AllianceFuncCellData& data, int index);
    static void Open(FunCellType type);

private:
    void OnBind(Binder& node) override;
    void FollowBadge();
    void FollowCount(const ReactiveProperty<int32_t>& count);
    void FollowBoss();
    void FollowTasks();
    void FollowFriendship();
    void FollowChests();
    void ShowChestBadge();
    void ShowCount(int32_t count);
    void ShowDot(bool show);
    void ShowTip(const std::string& tip);

    FunCellType mType{};
    Ref<AdvancedImage> mBackground, mDecoration, mIcon;
    Ref<StyledText> mTitle, mTip;
    Ref<UIRedPointDigital> mBadge;
};
