#pragma once
// The running engine: what it is started with, its frame, its end.

class Engine {
public:
    static void Start();
    static void RunFrame();
    static void Stop();  // afterwards nothing of it is left, and it can be started anew
};
