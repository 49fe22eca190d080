#pragma once
// The windows of the intelligence book.

#include "player/bigbook/BigBookDataProvider.h"
#include "ui/bars/UIActionBarBaseView.h"

// The four categories. A tap on one shows its news, if there are any; else it opens its skills.
class BigBookMainView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Refresh();
    void OnClickCategory(EnumBigBookResType type);

    std::array<Ref<Node>, 4> mRedDots;
};

// The things of a category that still have points to yield, and those that have none left.
class BigBookCollectView : public UIActionBarBaseView {
public:
    static void Open(EnumBigBookResType resType);

private:
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void OnBind(Binder& node) override;
    void Refresh();

    EnumBigBookResType mResType{};
    Ref<TableView> mIncomplete, mComplete;
    Ref<Node> mEmptyHint;
};
