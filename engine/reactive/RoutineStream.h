#pragma once
// A routine as a stream: each subscription starts a run of its own, and ending it stops that run and frees what it
// holds.
//
//   RoutineStream<HttpResponse> HttpRequest::AsObservable() { return {{this, &HttpRequest::Run}}; }
//   Routine HttpRequest::Run(Callback<HttpResponse> answer);

#include "engine/reactive/Subject.h"
#include "engine/time/Routine.h"

template <class... Args>
class RoutineStream {
public:
    RoutineStream(Function<Routine, Callback<Args...>> run) : run(std::move(run)) {}

    // `onCompleted` comes after a run that went to its end.
    Disposable Subscribe(const Callback<Args...>& onNext, const Callback<>& onCompleted = {}) const {
        Routine started = run(onNext);
        started.OnEnd(onCompleted).Start();
        return Disposable(Callback<>([started] { started.Stop(); }));
    }

private:
    Function<Routine, Callback<Args...>> run;
};
