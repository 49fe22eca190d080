#pragma once
// The possible bonuses of bounties, and the time left of those that he has.

#include "ui/bars/UIActionBarBaseView.h"

namespace Bounty {

class BountyTaskBuffView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mBuffs;
};

// The glitter on an active bonus, and on a box that can be opened.
Ref<UIEffectProperty> CreateFlash(UIContainer& owner, Ptr<Node> node);

}  // namespace Bounty
