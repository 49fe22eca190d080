#pragma once
// Receives each line of the log while it exists, on the thread that writes the line. It may write lines itself.

#include <functional>
#include <memory>

#include "engine/core/Log.h"

namespace Log {

class Listener {
public:
    using Hear = std::function<void(LogKind kind, std::string_view text)>;
    explicit Listener(Hear hear);
    ~Listener();
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;

private:
    std::shared_ptr<const Hear> call;
};

}  // namespace Log
