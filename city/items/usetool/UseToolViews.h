#pragma once
// The windows of items that increase an amount, and of items for a single purpose. ItemSystem opens most of them.

#include "city/items/ItemTypes.h"
#include "city/items/usetool/UseToolView.h"
#include "engine/reactive/ReactiveProperty.h"

class ItemPresenterInfo;
enum class EnumMarchMethodType : int32_t;

// What the top line of UseToolViewIconText is about. VipUpgrade and Glory have a button that leads to their packs.
enum class E_UseToolTopIconTextType {
    VipUpgrade = 0,
    VipActive,
    Stamina,  // not used: it has a window of its own, UsePowerToolView
    Glory,
    SciencePoint1,
    SciencePoint2,
    Scroll,
    Bullet,
    HeroRebornNormal,
    HeroRebornAdvance
};

// The title and top line of UseToolViewIconText.
class IUseToolTopIconTextData : public Counted {
public:
    E_UseToolTopIconTextType EType{};
    std::string TitleName, IconStr;                                             // no present kind has an icon
    virtual void RegiestUI(UIContainer& ui, Callback<std::string> onText) = 0;  // updates the line while `ui` exists
};

// A label and an amount.
class UseItemTopTextData : public IUseToolTopIconTextData {
public:
    explicit UseItemTopTextData(E_UseToolTopIconTextType type);  // for glory, science points, scrolls or bullets
    UseItemTopTextData(E_UseToolTopIconTextType type, const Ref<ItemPresenterInfo>& item);
    void RegiestUI(UIContainer& ui, Callback<std::string> onText) override;

private:
    std::string mCaption;
    const char* mNumberFormat = "N0";
    ReactiveProperty<int64_t> mValue;
};

class UseToolViewIconText : public UseToolView {
public:
    void InitView(EnumResItemType group, const Ref<IUseToolTopIconTextData>& data);
    void InitView(const RefList<ItemInfo>& itemList, const Ref<IUseToolTopIconTextData>& data);

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_SHOP_NORMALBG_MUTEX); }
    void InitCommonInfo(const Ref<IUseToolTopIconTextData>& data);

    Ref<IUseToolTopIconTextData> mTopLine;
};

// If he has no such items, it leads to their packs.
class UseToolViewCommon : public UseToolView {
public:
    void ShowView(EnumResItemType resItemType, const std::string& title);

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }
    void RefreshView();
    void OnGet();

    EnumResItemType mItemGroup{};
    std::string mTitle;
};

// Items that bring wood, food, iron, stone or copper, a tab for each.
class UseResToolView : public UseToolView {
public:
    void InitUseResToolView(EnumResItemType type);

private:
    void OnCreateProvider() override;
    void InitTabs();
    void OnTabChanged(int32_t tab);
    void OnGetMore();
    void OnBuyMore();

    Ref<StyledTabView> mTabs;
    EnumResItemType mShownGroup{};
};

// Items that restore stamina.
class UsePowerToolView : public UseToolView {
    void OnCreateProvider() override;
    void OnInitializeComponent() override;
};

class UseToolMarchCancelView : public UseToolView {
public:
    void InitUseToolMarchCancelView(const std::string& marchUuid, EnumMarchMethodType marchMethodType);

private:
    void OnCreateProvider() override;
    void CloseOnceNotNeeded(const std::string& marchUuid);
};

class UseToolKingScoreView : public UseToolView {
    void OnCreateProvider() override;
    void OnInitializeComponent() override;
};
