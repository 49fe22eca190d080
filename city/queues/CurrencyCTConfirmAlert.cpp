// Asks whether he pays gold to finish a queue's job now. Time and price are updated, and the alert closes when the job
// ends.

#include "app/specs/SmallSpecs.h"
#include "city/queues/QueueHandler.h"
#include "city/queues/QueueSystem.h"
#include "ui/ViewParts.h"
#include "ui/controls/IconType.h"

namespace {

class CurrencyCTConfirmAlert : public UIAlertBody {
public:
    Callback<> OnClickConfirmBtn;

    // A queue that has already stopped closes the alert before anything is subscribed. Otherwise
    // the alert follows the queue by two subscriptions, which end with it: one for the time and
    // price, one that closes it in any state but Working.
    void ShowAlert(const std::string& content, const std::string& btnName, const Ref<QueueInfo>& queue) {
        mQueue = queue;
        mContentText->SetText(content);
        mPriceButton->SetButtonLabelString(btnName);
        mPriceButton->SetSpriteName(IconSpriteName(IconType::Gold));
        if (!queue->IsRunning()) return CloseAlert();
        auto onState = [this](EnumQueueState state) {
            if (state != EnumQueueState::Working) CloseAlert();
        };
        queue->LeftTimeSeconds.Subscribe({this, &CurrencyCTConfirmAlert::ShowTimeLeft}).AddTo(Disposables());
        queue->State.OBState.Subscribe({this, onState}).AddTo(Disposables());
    }

private:
    void OnBind(Binder& node) override {
        node("ContentText", mContentText);
        node("RemainTime", mTimeLeft);
        // The caller's callback does the paying; the alert passes no price, so the callback has to
        // work out its own.
        node("Btns/IconNumBtn", mPriceButton, [this] {
            OnClickConfirmBtn();
            CloseAlert();
        });
        // Finishing for free goes straight to the queue system, and the caller's callback isn't
        // run.
        node("Btns/FreeBtn", mFreeButton, [this] {
            Queues().SpeedUpFree(mQueue->Uuid);
            CloseAlert();
        });
    }

    // The price is worked out anew with each change of the time. From 1 gold on the paying button
    // is shown, and at 0 the free one takes its place, so one of the two is visible at a time.
    void ShowTimeLeft(int64_t seconds) {
        if (seconds < 0) return CloseAlert();  // it ended while he was away
        const int32_t price = GoldToFinish(*mQueue, /*isInstant=*/false);
        mTimeLeft->SetText(Lang::GetString(Lang::TimeLeftBefore) + TimeSpec::SecondsToTimeString(seconds));
        mPriceButton->SetNumberText(std::to_string(price));
        mPriceButton->SetActive(price >= 1);
        mFreeButton->SetActive(price < 1);
    }

    Ref<StyledText> mContentText, mTimeLeft;
    Ref<IconNumberButton> mPriceButton;
    Ref<Node> mFreeButton;
    Ref<QueueInfo> mQueue;
};

}  // namespace

void UIManager::CreateCurrencyCTConfirmAlert(const std::string& content, const std::string& btnName,
                                             const Ref<QueueInfo>& queue, Callback<> onConfirm) {
    Ref<CurrencyCTConfirmAlert> body = OpenAlert<CurrencyCTConfirmAlert>();
    // Set before ShowAlert, so the button has its callback by the time the alert is filled.
    body->OnClickConfirmBtn = std::move(onConfirm);
    body->ShowAlert(content, btnName, queue);
}
