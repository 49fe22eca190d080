#include "devserver/DevFaults.h"

#include "devserver/DevMood.h"

DevAnswer DevFaults::NextAnswer(const std::string& name) {
    std::deque<DevAnswer>& planned = mPlanned[name];
    if (planned.empty()) return DevMood::Current().Answer ? DevMood::Current().Answer(name) : DevAnswer();
    const DevAnswer answer = planned.front();
    planned.pop_front();
    return answer;
}
