#pragma once
// Questions about the publisher's accounts. Of their answers one is unfolded at most.

#include "ui/core/UIObject.h"

namespace GlacierAccount {

class GAFaqView : public UIItem {
public:
    GAFaqView() { SetAsset("glacieraccount"); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<Node> mContentNode;
};

}  // namespace GlacierAccount
