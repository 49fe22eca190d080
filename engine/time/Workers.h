#pragma once
// Work that would hold up a frame: it runs on a thread of its own, and the main thread hears of its end at the beginning
// of a frame. A job touches only what it was given, in plain data: no shared object, and nothing that another thread
// writes. An error in it is logged.
//
//   auto file = std::make_shared<std::string>();
//   Workers::Run([=] { *file = Files::Read(path).value_or(""); }, Callback<>(this, [=, this] { Show(*file); }));

#include <functional>

#include "engine/core/Callback.h"

namespace Workers {

// Jobs run beside one another, however many there are: who starts them limits them.
void Run(std::function<void()> job, Callback<> done);
// Does a job for each number below the count, several at once, and returns when all are done.
void Share(int count, std::function<void(int)> job);
// Long jobs ask it from time to time and then end: the program waits for them.
bool AreStopping();

void Deliver();  // the engine's frame

}  // namespace Workers
