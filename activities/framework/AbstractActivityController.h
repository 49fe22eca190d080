#pragma once
// For events that keep their one model, and the request for it, in a controller.

#include "activities/framework/GameActivity.h"

class ActivityControllerCore : public Counted {
public:
    virtual void CmdGetPanel() = 0;

    // Books the rewards under the key, and answers them; with isPop an alert lists them.
    static ItemPresenterInfoList ToolHandleRewards(const SFSObject& data, const std::string& key, bool isPop);
    // At the event's end the player is told so, and taken to the main screen.
    static Disposable LeaveAt(int64_t endTime);
};

template <class ACTIVITY, class ACTIVITYMODEL>
class AbstractActivityController : public ActivityControllerCore {
public:
    explicit AbstractActivityController(ACTIVITY& activity) : mActivity(activity) {}

    const Ref<ACTIVITYMODEL> PanelModel = Make<ACTIVITYMODEL>();

    virtual void RefreshView(const SFSObject& data) {
        if (data) PanelModel->ParseFrom(data);
        mSubject.OnNext(PanelModel);
    }
    Disposable RegisterOnDataBackListener(const Callback<Ref<ACTIVITYMODEL>>& listener) {
        return mSubject.Subscribe(listener);
    }
    Disposable StartActivityTimer() const { return LeaveAt(mActivity.GetInfo().EndTime); }

protected:
    ACTIVITY& mActivity;  // its owner

private:
    Subject<Ref<ACTIVITYMODEL>> mSubject;
};
