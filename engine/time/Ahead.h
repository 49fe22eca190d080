#pragma once
// Something that takes long to make: it is made by a worker, a few at a time, or by whoever needs it before.
//
//   auto pixels = std::make_shared<Ahead<Pixels>>("decoding a picture", [bytes] { return Decode(bytes); });
//   AheadOfUse::MakeSoon(pixels);
//   ...
//   Show(pixels->Get());
//
// If making it fails, the result is empty and one line in the log says why, so that its users don't fail each time. The
// function uses only what it was given, like every worker's job (Workers.h).

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <string>

class AheadOfUse {
public:
    virtual ~AheadOfUse() = default;
    static void MakeSoon(const std::shared_ptr<AheadOfUse>& made);  // nothing happens when nobody holds it any more
    bool IsMade() const { return isMade; }

protected:
    explicit AheadOfUse(std::string making) : making(std::move(making)) {}
    void MakeOnce();
    virtual void Make() = 0;

private:
    struct Queue;

    const std::string making;  // for the log
    std::once_flag once;
    std::atomic<bool> isMade = false;
};

template <class T>
class Ahead final : public AheadOfUse {
public:
    Ahead(std::string making, std::function<T()> make) : AheadOfUse(std::move(making)), make(std::move(make)) {}

    T& Get() {
        MakeOnce();
        return value;
    }

private:
    void Make() override {
        value = make();
        make = nullptr;
    }

    std::function<T()> make;
    T value{};
};
