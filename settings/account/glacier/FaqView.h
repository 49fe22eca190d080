#pragma once
// Questions about the publisher's accounts. At most one answer is unfolded.

#include "ui/core/UIObject.h"

namespace GlacierAccount {

class GAFaqView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<Node> mQuestions;
};

}  // namespace GlacierAccount
