#pragma once

#include "engine/files/files.h"
#include "framework/animation/SSFile.h"

#include <cstdlib>
#include <memory>
#include <optional>
#include <string>
#include <vector>

/// While it lives, "10.ssd" is an animation of ten frames, and so on. Each shows one picture. All other files
/// are missing.
class Animations {
public:
    Animations() { engine::Files::setSource(source_); }
    ~Animations() { engine::Files::setSource(nullptr); }

    /// The names of the files that were asked for in vain.
    std::vector<std::string>& missing() { return source_->missing; }

private:
    struct Source : engine::FileSource {
        std::optional<engine::Bytes> read(const std::string& name) override
        {
            const int frames = std::atoi(name.c_str());
            if (frames == 0) {
                missing.push_back(name);
                return std::nullopt;
            }
            SSFile file;
            file.images = {"dummy_0002.png"};
            file.data.parts.emplace_back();
            file.data.framesPerSecond = 60;
            file.data.frames.resize(static_cast<size_t>(frames));
            return writeSSFile(file);
        }
        std::vector<std::string> missing;
    };

    const std::shared_ptr<Source> source_ = std::make_shared<Source>();
};
