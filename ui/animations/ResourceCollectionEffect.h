#pragma once
// Icons that splash out of their middle, wait a moment and fly to where they are counted, one after another. No
// present template carries it.

#include "engine/anim/Tween.h"

class ResourceCollectionEffect : public Component {
public:
    Ref<Node> ResourceItem, TargetTransform;  // the icon, and where it goes
    int32_t Precount = 10;                    // icons that are made beforehand
    float MinRadius = 200, MaxRadius = 300;
    float StartInterval = 0.05f, SplashDuration = 0.3f, PauseInterval = 0.3f, CollectionDuration = 0.6f;
    Ease SplashEase = Ease::Linear, CollectionEase = Ease::InOutCubic;

    // Each call replaces the one before it, whose callbacks aren't called any more. onItemComplete gets the number of
    // icons that arrived before.
    void Play(int32_t collectionCount, Callback<> onItemBegin, Callback<int32_t> onItemComplete, Callback<> onComplete);
    void SetItem(const Callback<Ptr<Node>>& show);  // for each icon
    void Reset();

    void OnStart() override;
    void OnDestroy() override;
    void ListFields(Fields& f) override;

private:
    struct Order {
        int32_t count = 0;
        Callback<> onItemBegin;
        Callback<int32_t> onItemComplete;
        Callback<> onComplete;
    };
    void Send(int32_t index, const Ref<Node>& item, Vector2 splash);
    void OnArrived(const Ref<Node>& item);

    std::vector<Ref<Node>> mPool;
    std::vector<Ref<Tween>> mRunning;
    Order mOrder;
    int32_t mArrived = 0;
    bool mIsReady = false;
};
