/*
 * Lets him pick one box, sends the choice and then reveals the contents. A click stores the index
 * in mChosenBox and hides the buttons; the reply arrives in ShowChooseBox, which turns the picked
 * box over with what he has won. When that turn ends, ShowOtherBox turns the remaining ones with
 * the prizes he has missed. The stored index must stay unchanged until then, since each of these
 * steps reads it.
 */
#include "activities/hunts/monstercamp/MonsterCampChooseBox.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/monstercamp/MonsterCampActivity.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/resources/ResourceModel.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/GoodsTables.h"
#include "engine/anim/Tween.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/items/ItemCards.h"

namespace MonsterCamp {

MonsterCampChooseBox::MonsterCampChooseBox() : mActivity(GetActivity<MonsterCampActivity>()) {}

// The placeholder is replaced by the box's number, and all five lists are filled in the same
// order: one index means the same box in each of them.
void MonsterCampChooseBox::OnBind(Binder& node) {
    constexpr size_t boxes = 3;
    const std::string box = "Boxes/m_layerLottery{0}";
    node(box, mBoxes, boxes)(box + "/m_sprBG", mBoxPictures, boxes)(box + "/m_sprget", mChosenMarks, boxes);
    node(box + "/m_nodeReward", mBoxRewards, boxes);
    node(box + "/m_btnBox", mBoxButtons, boxes, &MonsterCampChooseBox::OnClickBox);
}

// In the normal mode the boxes keep the picture that they have in the layout.
void MonsterCampChooseBox::OnInitializeComponent() {
    if (mActivity->Model.Mode != EnumMonsterCampMode::Advanced) return;
    for (const Ref<AdvancedImage>& box : mBoxPictures)
        box->SetSprite(SpriteCollectionManager::GetSprite("monster_box2"));
}

void MonsterCampChooseBox::SetPickable(bool isPickable) {
    for (const Ref<Node>& button : mBoxButtons) button->SetActive(isPickable);
}

// The buttons vanish before the request is sent, so a second tap can't change mChosenBox under
// way. After a failure mIsOpened is still false and he may pick again; after a success they stay
// hidden.
void MonsterCampChooseBox::OnClickBox(int index) {
    mChosenBox = static_cast<size_t>(index);
    SetPickable(false);
    const auto onEnd = [this] { SetPickable(!mIsOpened); };
    mActivity->SendChooseBox({this, &MonsterCampChooseBox::ShowChooseBox}, {this, onEnd});
}

// Meant for the middle of a turn, when the box has no width and the swap of picture and card goes
// unseen. If there is no reward at the index, the box just ends up empty.
void MonsterCampChooseBox::ShowReward(size_t box, const ItemPresenterInfoList& rewards, size_t index) {
    constexpr float cardSide = 136;
    mBoxPictures[box]->SetActive(false);
    if (index >= rewards.size()) return;
    const Ref<ItemCardWithNumber> card = AddSubitemToNode<ItemCardWithNumber>(mBoxRewards[box]);
    card->SetContext(rewards[index]);
    card->SetContextScaleSize({cardSide, cardSide});
    if (rewards[index]->Color() >= static_cast<int32_t>(EnumItemColor::PURPLE)) card->Presenter()->PlayFlashEffect();
}

// Shrinks the width to 0 and widens it again, 0.6 seconds in all. `atHalf` runs while nothing can
// be seen of the box; `atEnd` may be empty.
void MonsterCampChooseBox::TurnOver(size_t box, Callback<> atHalf, Callback<> atEnd) {
    constexpr double secondsOfAHalfTurn = 0.3;
    Tween::Sequence()
        ->Append(Tween::Scale(mBoxes[box], {0, 1, 1}, secondsOfAHalfTurn))
        ->AppendCallback(std::move(atHalf))
        ->Append(Tween::Scale(mBoxes[box], Vector3::One, secondsOfAHalfTurn))
        ->AppendCallback(std::move(atEnd));
}

// First turns over the picked box, and then the others.
void MonsterCampChooseBox::ShowChooseBox(const ItemPresenterInfoList& won, const SFSObject& reply) {
    // Set before anything moves, because the end of the request reads it to decide whether the
    // buttons return.
    mIsOpened = true;
    ItemPresenterInfoList all;
    for (const char* key : {"reward_array0", "reward_array1", "reward_array2"})
        for (const auto& reward : RewardItemFactory::Parse2RewardList(reply.GetSFSArray(key))) all.push_back(reward);

    // Only the first of the won rewards gets a card.
    const auto showWon = [this, won] {
        mChosenMarks[mChosenBox]->SetActive(true);
        ShowReward(mChosenBox, won, 0);
    };
    TurnOver(mChosenBox, {this, showWon}, {this, [this, all] { ShowOtherBox(all); }});
}

// The reply has a prize for each of the three places. That of the picked one is never shown: there is what he has won.
void MonsterCampChooseBox::ShowOtherBox(const ItemPresenterInfoList& all) {
    // Both turn at the same time. If he picked box 1, boxes 0 and 2 show all[0] and all[2]; this
    // fits as long as each of the reply's three lists has one reward.
    for (size_t i = 0; i < mBoxes.size(); ++i)
        if (i != mChosenBox) TurnOver(i, {this, [this, i, all] { ShowReward(i, all, i); }});
}

}  // namespace MonsterCamp
