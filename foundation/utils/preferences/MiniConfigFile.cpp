/*
 * Keeps texts and integers in two maps, filled from disk by the constructor and written back whole
 * by Flush. Setters change only memory and mark it as changed, so values that aren't flushed are
 * lost with the object. Load and Flush must agree on the layout: a count and the integers, then a
 * count and the texts.
 */
#include "foundation/utils/preferences/MiniConfigFile.h"

#include "engine/io/Bytes.h"
#include "engine/io/Files.h"
#include "foundation/basic/logging/QNLogger.h"
#include "foundation/utils/EncryptUtils.h"

MiniConfigFile::MiniConfigFile(const std::string& fileName, std::string key)
    : mFilePath(Files::DataFolder() + "/" + fileName + ".cfg"),
      mKey(key.empty() ? EncryptUtils::ENCRYPT_KEY() : std::move(key)) {
    try {
        Load();
    } catch (const std::exception& error) {  // what stands before the damage is good
        QNLogger::LogException("{0} is damaged", error, mFilePath);
    }
}

std::string MiniConfigFile::Encode(std::string_view text) const { return EncryptUtils::EncodeStr(text, mKey); }
std::string MiniConfigFile::Decode(std::string_view text) const { return EncryptUtils::DecodeStr(text, mKey); }

void MiniConfigFile::Load() {
    const std::string bytes = Files::Read(mFilePath).value_or("");
    ByteReader reader(bytes);
    // A missing or empty file leaves both maps empty.
    if (!reader.Left()) return;
    for (int32_t count = reader.Read<int32_t>(); count > 0; --count) {
        const std::string key = Decode(reader.Text());
        // Entries go in one by one, so those read before an error stay.
        mIntCache.Set(key, reader.Read<int32_t>());
    }
    if (!reader.Left()) return;
    for (int32_t count = reader.Read<int32_t>(); count > 0; --count) {
        const std::string key = Decode(reader.Text());
        mStringCache.Set(key, Decode(reader.Text()));
    }
}

void MiniConfigFile::SetStringForKey(const std::string& key, std::string value) {
    mStringCache.Set(key, std::move(value));
    mHasChanged = true;
}

void MiniConfigFile::SetIntForKey(const std::string& key, int32_t value) {
    mIntCache.Set(key, value);
    mHasChanged = true;
}

std::string MiniConfigFile::GetStringForKey(std::string_view key, std::string defaultValue) const {
    return mStringCache.Get(key, std::move(defaultValue));
}

void MiniConfigFile::TakeFrom(const MiniConfigFile& other) {
    mStringCache = other.mStringCache;
    mIntCache = other.mIntCache;
    // The path and key remain its own, so the next Flush writes the values under this object's
    // key.
    mHasChanged = true;
}

void MiniConfigFile::Flush() {
    if (!mHasChanged) return;
    ByteWriter writer;
    // One integer and no texts give the count 1, the encoded key, the value and the count 0.
    writer.Write(static_cast<int32_t>(mIntCache.Count()));
    for (const auto& [key, value] : mIntCache) {
        writer.Text(Encode(key));
        writer.Write(value);
    }
    writer.Write(static_cast<int32_t>(mStringCache.Count()));
    for (const auto& [key, value] : mStringCache) {
        writer.Text(Encode(key));
        writer.Text(Encode(value));
    }
    // After a failed write the mark stays, and the next Flush tries again.
    mHasChanged = !Files::Write(mFilePath, writer.bytes);
}

void MiniConfigFile::Clear() {
    mStringCache.Clear();
    mIntCache.Clear();
    // Nothing is left to write, so a Flush after this doesn't bring the file back.
    mHasChanged = false;
    Files::Remove(mFilePath);
}
