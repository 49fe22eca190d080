#pragma once
// Coins burst out of a place and land around it, each in an arc of its own. Only templates can play it, and none
// has it at present.

#include "engine/anim/Animator.h"
#include "engine/object/Component.h"

class GoldCoinExplodeAnimation : public Component {
public:
    static Ptr<GoldCoinExplodeAnimation> Current();  // the one that started last

    void Play();
    void ResetAnimation(float scale);  // hides the coins, and sets their size for the next time

    void OnStart() override;
    void OnDestroy() override;
    void ListFields(Fields& f) override;

private:
    float mExplodeRadius = 5, mExplodeHeight = 5;
    RefList<Animator> mAnimators;  // the coins
};
