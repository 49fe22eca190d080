#pragma once
// The packs on sale, one at a time; below them the shop's groups, and the packs for a special day.

#include "ui/bars/UIActionBarBaseView.h"

namespace PackageDiscounts {

class PackageDiscountView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Refresh();

    class Carousel;
    Ref<Carousel> mSale, mSpecialDay;
    Ref<Node> mGroupSection, mLawNotice;
    Ref<TableView> mGroups;
};

}  // namespace PackageDiscounts
