#pragma once
// The bonuses that bounties may bring, and how long those last that he has.

#include "ui/bars/UIActionBarBaseView.h"

namespace Bounty {

class BountyTaskBuffView : public UIActionBarBaseView {
public:
    BountyTaskBuffView() { SetAsset("activity"); }
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mTableView;
};

// The glitter on a bonus that works, and on a box that can be opened.
Ref<UIEffectProperty> CreateFlash(UIContainer& owner, Ptr<Node> node);

}  // namespace Bounty
