#pragma once
// One subject for each category, made at the first request. Nobody uses it yet.

#include "engine/core/OrderedMap.h"
#include "engine/reactive/Subject.h"

template <class KEY, class... Args>
class CategoriedSubjects {
public:
    Subject<Args...> EnsureGetCategoriedSubject(const KEY& category) { return mCategoriedSubjectMapping[category]; }
    // None when nobody has asked for it yet.
    Ptr<Subject<Args...>> GetCategoriedSubject(const KEY& category) { return mCategoriedSubjectMapping.Find(category); }
    // Its subscriptions stay, but whoever asks for the category from now on gets another subject.
    void RemoveCategoriedSubject(const KEY& category) { mCategoriedSubjectMapping.Remove(category); }
    void Clear() {  // ends all subscriptions
        for (Subject<Args...>& subject : mCategoriedSubjectMapping.Values()) subject.Dispose();
        mCategoriedSubjectMapping.Clear();
    }

private:
    OrderedMap<KEY, Subject<Args...>> mCategoriedSubjectMapping;
};
