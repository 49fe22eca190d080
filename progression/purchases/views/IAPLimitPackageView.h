#pragma once
// The shop's limited packs: those of the day, the week or the month in cards, and those until a time in rows.

#include "progression/purchases/IapTypes.h"
#include "ui/core/UIObject.h"

class GoldExchangeItem;

class IAPLimitPackageView : public UIItem {
public:
    void SetData(const RefList<GoldExchangeItem>& packs, EnumPageType pageType);
    void ResetListPosition();

private:
    void OnBind(Binder& node) override;

    Ref<TableView> mPacks;
    Ref<Node> mEmptyHint;
    Ref<CountdownLabel> mTimeLeft;
    EnumPageType mPage{};  // whose end it counts down to
};

class IAPLimitTimePackageView : public UIItem {
public:
    void SetData(const RefList<GoldExchangeItem>& packs);
    void ResetListPosition();

private:
    void OnBind(Binder& node) override;

    Ref<TableView> mPacks;
    Ref<Node> mEmptyHint;
};
