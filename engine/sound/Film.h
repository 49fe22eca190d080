#pragma once
// A film as content has it: .ogv, Theora without sound. Each player reads it with a FilmReader of its own.

#include <memory>

#include "engine/draw/Texture.h"

class Film : public Asset {
public:
    const std::string& Bytes() const { return bytes; }
    void ReadBytes(std::string_view newBytes) override;  // throws when they are no film

private:
    std::string bytes;
};

class FilmReader {
public:
    explicit FilmReader(std::string_view bytes);  // it copies them; throws when they are no film
    ~FilmReader();

    Ref<Texture> Picture;  // the first one, then those that Next() reaches
    double FrameTime = 0;  // in seconds

    bool Next();  // false: the film is over

private:
    struct State;
    bool ReadPacket();
    void Draw();

    std::unique_ptr<State> state;
};
