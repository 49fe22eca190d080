/*
 * The parts of the boxes lie in parallel lists that share one index, and the alert remembers the
 * picked index and whether the reply has come.
 */
#pragma once
// The three boxes that he picks from once the camp has fallen.

#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenterInfo.h"

class SFSObject;

namespace MonsterCamp {

class MonsterCampActivity;

class MonsterCampChooseBox : public UIAlertBody {
public:
    MonsterCampChooseBox();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnClickBox(int index);
    void ShowChooseBox(const ItemPresenterInfoList& won, const SFSObject& reply);
    void ShowOtherBox(const ItemPresenterInfoList& all);
    void TurnOver(size_t box, Callback<> atHalf, Callback<> atEnd = nullptr);
    void ShowReward(size_t box, const ItemPresenterInfoList& rewards, size_t index);
    void SetPickable(bool isPickable);

    const Ref<MonsterCampActivity> mActivity;
    RefList<Node> mBoxes, mBoxButtons, mBoxRewards, mChosenMarks;
    std::vector<Ref<AdvancedImage>> mBoxPictures;
    // Means something only after a click; 0 is a valid box as well.
    size_t mChosenBox = 0;
    // Stays true once set, which keeps the buttons hidden for the rest of the alert's life.
    bool mIsOpened = false;
};

}  // namespace MonsterCamp
