#pragma once
// A list of attacks on his resource levels. A tap on a row closes it and shows the place.

#include "ui/core/UIObject.h"

class ClimbResBattleRecordView : public UIItem {
    void OnBind(Binder& node) override;
    void OnShow() override;
    void OnRecords(const class SFSObject& reply);

    Ref<TableView> mRecords;
    Ref<Node> mText;
};
