#pragma once
// Runs work that would delay a frame on a thread of its own. The main thread calls `done` at the beginning of a frame.
// A job uses only plain data that it was given: no shared object, and nothing that another thread writes. An error in
// it is logged.
//
//   auto file = std::make_shared<std::string>();
//   Workers::Run([=] { *file = Files::Read(path).value_or(""); }, Callback<>(this, [=, this] { Show(*file); }));

#include <functional>

#include "engine/core/Callback.h"

namespace Workers {

// All jobs run in parallel, however many there are: the caller must limit them.
void Run(std::function<void()> job, Callback<> done);
// Does a job for each number below the count, several at once, and returns when all are done.
void Share(int count, std::function<void(int)> job);
// Long jobs ask it from time to time and then end: the program waits for them.
bool AreStopping();

void Deliver();  // the engine's frame

}  // namespace Workers
