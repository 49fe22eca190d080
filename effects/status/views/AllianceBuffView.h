#pragma once
// The boosts that the alliance gives the player, and how to get the missing ones.

#include "ui/core/UIObject.h"

class AllianceBuffView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowBuffs();

    Ref<TableView> mBuffs;
    Ref<Node> mEmptyHint;
};
