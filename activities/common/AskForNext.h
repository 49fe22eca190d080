#pragma once
// What an open page asks the server for by itself: new goods, the next stage, another day's tasks.
//
//   AskForNext(*mRefresh, panel.NextRefreshTime, *mActivity, {mActivity, &CamelStore::SendGetCmd});
//   AskEachDay(*mActivity, {mActivity, &StagingPost::SendGetInfo}).AddTo(Disposables());
//
// Nothing comes at the event's end or later: the page doesn't promise it, and asks no more. The server would refuse,
// and the player would be told so each time. Times are world seconds; an event whose `end` is 0 lasts on.

#include "engine/core/Callback.h"
#include "engine/core/Disposable.h"

class CountdownLabel;
class IGameActivity;

// The label counts down to `next`; then it asks, until the page sets a new time. If nothing comes (`next` is 0, or the
// event ends first), it becomes empty, and the result is false: the page may hide it, or let it count to something
// else.
bool AskForNext(CountdownLabel& label, int64_t next, const IGameActivity& event, const Callback<>& ask);
bool AskForNext(CountdownLabel& label, int64_t next, int64_t end, const Callback<>& ask);  // with another end
// For a time in milliseconds. It is rounded up: a moment before it, the reply would still be the old one.
bool AskForNextMs(CountdownLabel& label, int64_t next, const IGameActivity& event, const Callback<>& ask);
// For the last second of what is there now, or a time that was rounded down: the new comes only in the second after it.
bool AskAfter(CountdownLabel& label, int64_t last, const IGameActivity& event, const Callback<>& ask);

// For an answer that doesn't tell whether it is the new one: the label counts down to `end`, and two seconds later it
// asks, once, as the server may be a moment late. Then nothing more is asked for this end.
void AskSoonAfter(CountdownLabel& label, int64_t end, const Callback<>& ask);
// When what the server has just told of a day is over. In a day's first seconds it may still be yesterday's: then it is
// over already, and a label that counts to it asks again.
int64_t EndOfToldDay();

// For a page that looks each second whether what it shows is over, and has no CountdownLabel for that. It asks at the
// same intervals: if (mNextPhase.IsDue(phaseEnd <= now)) AskForData();
class AskWhileOver {
public:
    bool IsDue(bool isOver);

private:
    int64_t mNextTime = 0, mPause = 0;  // world seconds
};

// Soon after each midnight, until the result is disposed.
Disposable AskEachDay(IGameActivity& event, const Callback<>& ask);

// For what else depends on whether it comes.
bool ComesBeforeEnd(int64_t next, int64_t end);

// For what a page says of the day after: nothing comes on the morrow of the event's last day.
bool GoesOnTomorrow(const IGameActivity& event);
void TellToComeTomorrow(const IGameActivity& event);
