#pragma once
// Gains that pop up and fly away. It plays once, and ends with its window: UIManager::CreateFlyRewardItemAlert and its
// kin.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class UIAnimation;

class FlyRewardAnimationAlert : public UIItem {
public:
    void ShowItemList(const ItemPresenterInfoList& list);
    // Between places in the world, as nodes have them.
    void ShowItem(const Ref<ItemPresenterInfo>& info, Vector2 startPosition, Vector2 endPosition);
    void ShowPower(int64_t power, bool moveToPowerNode);
    void ShowExp(int64_t exp);

protected:
    void OnBind(Binder& node) override;
    void OnDestroy() override;

private:
    float FindRoom(float height, bool rises);  // returns where it begins: how far above the middle
    void AddCard(const Ref<ItemPresenterInfo>& info, float side);
    void Fly(Vector2 start = {}, Vector2 end = {0, -500});
    void FlyTo(Vector3 place);  // in the world
    void Play(Ref<UIAnimation> animation);

    Ref<Node> mCards;
    Ref<UIAnimation> mAnimation;
    float mStartY = 0, mHeight = 0;  // of one that FindRoom has placed
    bool mRises = false;
};
