#pragma once
// Shown over the battlefield of the toy soldiers' headquarters: the time left, the scores, the best players, the
// players on his point, and the way home.

#include "ui/main/IMainUIProperty.h"

class ToySoldierUiItem : public IMainUIProperty {
public:
    ToySoldierUiItem() : IMainUIProperty({SceneType::BigMap}) {}

    bool VisibleCondition() const override;

private:
    struct SidePanel {  // that an arrow slides off the screen
        Ref<Node> Root, Arrow;
        float Away = 0;  // how far it then lies from its place, to the right
        bool IsOpen = true;

        void Slide();
    };
    struct RankCell {
        Ref<Node> Content;
        Ref<StyledText> RankName, RankScore, NoRank;
    };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowScores();
    void ShowOccupants();
    void Exit();

    SidePanel mLeft, mRight;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledText> mSelfTitle, mMemberTitle, mSelfScore, mMemberCount, mAllianceScore;
    Ref<TableView> mOccupants;
    Ref<StyledButton> mExitButton;
    RankCell mRankCells[3];
};
