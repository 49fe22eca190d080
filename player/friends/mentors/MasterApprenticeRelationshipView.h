#pragma once
// The player's master, that master's other apprentices, and the player's own; or how to find somebody.

#include "ui/core/UIObject.h"

class MasterApprenticePlayerCell;
struct MasterApprenticePlayerModel;

class MasterApprenticeRelationshipView : public UIItem {
    struct Group {  // folded until its heading is pressed
        Ref<Node> Content, Players, Nobody, Arrow;
        Ref<StyledText> Count;
        bool IsOpen = false;
    };

    void OnBind(Binder& node) override;
    void BindGroup(Binder& node, const std::string& name, Group& group);
    void OnInitializeComponent() override;
    void Load();
    void RefreshView();
    void ShowRelations();
    void ShowGroup(Group& group, const RefList<MasterApprenticePlayerModel>& players, bool canRemove);
    static void Fold(Group& group);

    Ref<Node> mRelations, mInvitations, mMaster, mNoMaster, mRedDot, mFindMasterButton;
    Group mFellows, mApprentices;
};
