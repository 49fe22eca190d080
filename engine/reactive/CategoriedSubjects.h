#pragma once
// One subject for each category, made at the first request. Nobody uses it yet.

#include "engine/core/OrderedMap.h"
#include "engine/reactive/Subject.h"

template <class KEY, class... Args>
class CategoriedSubjects {
public:
    Subject<Args...> EnsureGetCategoriedSubject(const KEY& category) { return mSubjects[category]; }
    // None when nobody has asked for it yet.
    Ptr<Subject<Args...>> GetCategoriedSubject(const KEY& category) { return mSubjects.Find(category); }
    // Its subscriptions stay, but whoever asks for the category from now on gets another subject.
    void RemoveCategoriedSubject(const KEY& category) { mSubjects.Remove(category); }
    void Clear() {  // ends all subscriptions
        for (Subject<Args...>& subject : mSubjects.Values()) subject.Dispose();
        mSubjects.Clear();
    }

private:
    OrderedMap<KEY, Subject<Args...>> mSubjects;
};
