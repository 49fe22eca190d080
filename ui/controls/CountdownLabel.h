#pragma once
// A label that counts down to zero and stays there. It is bound over any label, and stops with its view or its row:
//
//   node("Top/mLblTime", mTime);                        Ref<CountdownLabel> mTime;
//   mTime->Pattern = Lang::GetString("ends_in");        "Ends in {0}"
//   mTime->Until(event->EndTime, {this, &EventView::OnOver});

#include "foundation/utils/time/TimeHelper.h"
#include "ui/core/UIObject.h"

class Text;

class CountdownLabel : public UIItem {
public:
    std::string Pattern = "{0}";
    Function<std::string, int32_t> Write = &TimeHelper::GetFullTimeStringBySeconds;  // the seconds that are left
    Callback<int32_t> OnTick;                                                        // at each number that is shown

    // Each call replaces the last count. `onEnd` is called at zero, but not for a time that has already passed.
    void Until(int64_t worldTimeInSec, Callback<> onEnd = nullptr) { UntilMs(worldTimeInSec * 1000, std::move(onEnd)); }
    void UntilMs(int64_t worldTimeInMilliSec, Callback<> onEnd = nullptr);
    void For(double seconds, Callback<> onEnd = nullptr);
    // Asks the server when the time is up. A request may fail, and a reply may still contain the old time: until a new
    // one is set, it asks again after 5 seconds, then after 10, 20 and so on. 0: no more is asked.
    void AskAt(int64_t worldTimeInSec, const Callback<>& ask);
    void SetText(const std::string& text);  // in place of a count
    void Stop() { mTimer.Dispose(); }

    int32_t SecondsLeft() const;
    Ptr<Text> Label() const { return mLabel; }
    void EndBinding() override { Stop(); }

private:
    void OnBind(Binder& node) override;
    void OnDestroy() override;
    void Tick();
    void AskLater(const Callback<>& ask);

    Ref<Text> mLabel;
    SerialDisposable mTimer;
    Callback<> mOnEnd;
    int64_t mEndInMilliSec = 0;  // in world time
    int32_t mShownSeconds = -1;
    double mPauseSeconds = 0;  // until it asks again
};
