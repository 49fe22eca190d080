/*
 * Open is the way in: it shows the view and lets ShowPart fill it, after which changes of health
 * or of the attacks left redraw it.
 */
#pragma once
// The pop-up of a part of an alliance's boss.

#include "worldmap/popups/TileDetailView.h"
#include "worldmap/territory/AllianceBossTile.h"

class AllianceBossTileView : public TileDetailView {
public:
    static void Open(const Ref<AllianceBossTileModel>& boss);

private:
    void OnBind(Binder& node) override;
    void ShowPart(const Ref<AllianceBossTileModel>& boss);
    void ShowRewards(std::string_view rewards);
    void OnHpChanged(int32_t health);
    void ShowAttackButton();
    void OnClickAttack();

    // Set by ShowPart; the other handlers rely on it.
    Ref<AllianceBossTileModel> mBoss;
    Ref<AdvancedImage> mPicture;
    Ref<StyledText> mShareText, mPointsText, mForbidAttackTip;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Slider> mShareBar;
    Ref<Node> mPointsBar, mBuffs, mRewards;
    RefList<AdvancedImage> mPointImages;
    Ref<IconNumberButton> mAttackButton;
};
