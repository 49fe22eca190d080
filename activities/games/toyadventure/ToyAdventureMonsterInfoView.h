/*
 * Declares the alert body that shows one cell of the map and offers to scout it, attack it or give
 * it up. The alert is created without a cell, so whoever opens it must pass the model through
 * SetModel, as ToyAdventureMonsterView does straight after OpenAlert.
 */
#pragma once
// The window of a cell.

#include "activities/games/toyadventure/ToyAdventureModels.h"
#include "ui/alerts/UIAlertBody.h"

namespace ToyAdventure {

class ActivityToyAdventure;
class ToyAdventureMonsterItem;

class ToyAdventureMonsterInfoView : public UIAlertBody {
public:
    ToyAdventureMonsterInfoView();
    void SetModel(const Ref<ToyAdventureMonsterModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowState();
    void ShowActions();
    void OnClickScout();
    void OnClickAttack();
    void OnClickGiveUp();

    // It is const, so the constructor has to set it in its initialiser list.
    const Ref<ActivityToyAdventure> mActivity;
    Ref<ToyAdventureMonsterModel> mModel;
    Ptr<const Toy_Adventure_MapConfigLine> mConfig;
    Ref<ToyAdventureMonsterItem> mItem;
    Ref<StyledText> mTitle, mCellSpeed, mOwnerName, mSoldierCount, mSoldierType, mHealthText;
    Ref<CountdownLabel> mTime;
    Ref<Slider> mHealthBar;
    Ref<StyledButton> mFreeScoutButton, mAttackButton, mGiveUpButton;
    Ref<IconNumberButton> mScoutButton;
};

}  // namespace ToyAdventure
