#pragma once
// Common parts of training and promoting: the price of an order, and the bar of its queue.

#include "config/ConfigEnums.h"
#include "config/types/SkillClassType.h"
#include "engine/core/OrderedMap.h"
#include "ui/core/UIObject.h"

class QueueInfo;
class SlideBarWithButton;
enum class EnumWorldResourceType : int32_t;

float AttackGuardEffect(SkillAddType skill);                // from heroes who guard the military area
int32_t SecondsForAll(int32_t count, int32_t secondsEach);  // before effects; at most INT32_MAX

// The count, its price, and the two buttons for the order.
class TroopCostBlock : public UIItem {
public:
    Ref<SlideBarWithButton> SliderControl;
    Ref<IconNumberButton> InstantButton, TimedButton;

    // ---- a price is stated in this order ----
    void Begin();
    void ShowResource(EnumWorldResourceType resource, int64_t needed, int64_t beforeEffects);
    void ShowScrolls(int64_t needed);
    bool ShowItem(int32_t itemId, int64_t needed);  // true if he has enough, or none is needed
    void ShowTime(int32_t seconds, int64_t beforeEffects);

    int32_t GoldForMissing() const { return mGoldForMissing; }  // price of the missing resources
    int32_t InstantGold() const { return mInstantGold; }
    // Runs `order` at once if nothing is missing. If `button` is empty, the button has the dialog's usual text.
    void BuyLackThen(const Callback<>& order, const std::string& question, const std::string& button = "") const;

private:
    struct Line {
        Ref<Node> node;
        Ref<UIHotImage> icon;
        Ref<StyledText> amount;
    };
    void OnBind(Binder& node) override;
    static void ShowLine(const Line& line, const std::string& icon, int64_t needed, int64_t held,
                         int64_t beforeEffects);
    void NoteLack(EnumWorldResourceType resource, int64_t lack);

    std::array<Line, 4> mResources;  // by their type
    Line mScrollsOrItem;
    OrderedMap<EnumWorldResourceType, int64_t> mLack;
    int32_t mGoldForMissing = 0, mInstantGold = 0;
};

class TroopQueueBar : public UIItem {
public:
    Callback<> OnSpeedUp, OnOver;
    void Follow(const Ref<QueueInfo>& queue);  // null hides it

private:
    void OnBind(Binder& node) override;
    void ShowLeft(int64_t seconds);

    Ref<StyledText> mName, mTime;
    Ref<Slider> mProgress;
    Ref<IconNumberButton> mSpeedUpButton;
    Ref<QueueInfo> mQueue;
    int64_t mDuration = 0;  // seconds; the queue forgets it when the job ends
    SerialDisposable mWatching;
};
