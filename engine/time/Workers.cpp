#include "engine/time/Workers.h"

#include <SDL_thread.h>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"

namespace {

std::atomic<bool> stopping = false;

// A job that several threads do together, a piece for each number.
struct SharedJob {
    std::function<void(int)> doPiece;
    const int count;
    std::atomic<int> next = 0, done = 0;

    void Help() {
        for (int index = next++; index < count; index = next++) {
            Guard("a shared job", [&] { doPiece(index); });
            if (++done == count) done.notify_one();
        }
    }
    void WaitForAll() {
        for (int seen = done; seen < count; seen = done) done.wait(seen);
    }
};

class Pool {
public:
    ~Pool() {
        {
            std::lock_guard lock(mutex);
            stopping = true;
            waiting.clear();
        }
        wake.notify_all();
        for (std::thread& thread : threads) thread.join();
        stopping = false;  // the program may start another engine
    }

    void Add(std::function<void()> job, Callback<> done) {
        const uint64_t ticket = ++lastTicket;
        calls.emplace(ticket, std::move(done));
        Add({ticket, std::move(job)});
    }

    void Share(int count, std::function<void(int)> job) {
        // A helper that comes too late finds nothing left to do; nobody waits for it.
        const auto shared = std::make_shared<SharedJob>(std::move(job), count);
        static const int cores = static_cast<int>(std::thread::hardware_concurrency());  // kept, as asking reads a file
        for (int helper = 1; helper < std::min({count, cores, maxAtOnce}); ++helper)
            Add({0, [shared] { shared->Help(); }});
        shared->Help();
        shared->WaitForAll();
    }

    void Deliver() {
        std::vector<uint64_t> ended;
        {
            std::lock_guard lock(mutex);
            ended.swap(finished);
        }
        for (const uint64_t ticket : ended) {
            const Callback<> done = std::move(calls.extract(ticket).mapped());
            Guard("what follows on a worker's job", [&] { done(); });
        }
    }

private:
    struct Job {
        uint64_t ticket;  // 0: nobody is called at its end
        std::function<void()> run;
    };
    static constexpr int maxAtOnce = 8;  // of a shared job

    void Add(Job job) {
        std::lock_guard lock(mutex);
        waiting.push_back(std::move(job));
        if (waiting.size() > idle)
            threads.emplace_back([this] {
                Work();
                SDL_TLSCleanup();  // what SDL keeps for a thread that it didn't start, such as its last error
            });
        else
            wake.notify_one();
    }

    void Work() {
        std::unique_lock lock(mutex);
        while (true) {
            ++idle;
            wake.wait(lock, [this] { return stopping || !waiting.empty(); });
            --idle;
            if (stopping) return;
            Job job = std::move(waiting.front());
            waiting.pop_front();
            lock.unlock();
            Guard("a worker's job", job.run);
            job.run = nullptr;  // frees what it held, without the lock
            lock.lock();
            if (job.ticket) finished.push_back(job.ticket);
        }
    }

    std::unordered_map<uint64_t, Callback<>> calls;  // the main thread's
    uint64_t lastTicket = 0;
    std::vector<std::thread> threads;

    std::mutex mutex;  // for all that follows
    std::condition_variable wake;
    std::deque<Job> waiting;
    std::vector<uint64_t> finished;
    size_t idle = 0;
};
Slot<Pool> pool;

}  // namespace

void Workers::Run(std::function<void()> job, Callback<> done) { pool->Add(std::move(job), std::move(done)); }
void Workers::Share(int count, std::function<void(int)> job) { pool->Share(count, std::move(job)); }
bool Workers::AreStopping() { return stopping; }
void Workers::Deliver() {
    if (pool.IsFilled()) pool->Deliver();
}
