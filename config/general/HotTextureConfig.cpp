/*
 * Reads and writes a binary list of name, file size and digest, and keeps two maps: name to entry
 * and digest to name. ToFile must write the fields in the order in which the constructor reads
 * them. It saves only each name's current digest, so older ones that AddHashMapping left in the
 * second map are gone after a reload.
 */
#include "config/general/HotTextureConfig.h"

#include "engine/io/Bytes.h"

HotTextureConfig::HotTextureConfig(std::string_view file) {
    ByteReader in(file);
    constexpr size_t smallestEntry = 6;  // bytes: two empty texts and a number
    for (size_t remaining = in.Count(smallestEntry); remaining > 0; --remaining) {
        HotImageConfig& config = mConfigByName[std::string(in.Text())];
        config.FileSize = in.Read<int32_t>();
        config.Digest = in.Text();
    }
    // Runs after the loop, so if a name occurs twice in the file, only its last digest gets in.
    for (const auto& [name, config] : mConfigByName) mNameByDigest[config.Digest] = name;
}

std::string HotTextureConfig::ToFile() const {
    ByteWriter out;
    out.Write(Count());
    for (const auto& [name, config] : mConfigByName) {
        out.Text(name);
        out.Write(config.FileSize);
        out.Text(config.Digest);
    }
    return std::move(out.bytes);
}

std::string HotTextureConfig::GetHash(std::string_view name) const {
    const HotImageConfig* config = mConfigByName.Find(name);
    return config ? config->Digest : "";
}

int32_t HotTextureConfig::GetFileSize(std::string_view name) const {
    const HotImageConfig* config = mConfigByName.Find(name);
    return config ? config->FileSize : -1;
}

void HotTextureConfig::AddHashMapping(const std::string& name, const std::string& hash, int32_t fileLength) {
    mConfigByName[name] = {hash, fileLength};
    mNameByDigest[hash] = name;
}
