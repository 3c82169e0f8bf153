#pragma once

#include "engine/director/director.h"
#include "engine/files/files.h"
#include "engine/input/input.h"
#include "engine/render/texture.h"
#include "framework/animation/GXSSBinaryLoader.h"

#include <gtest/gtest.h>
#include <map>

/// A running scene without a window, and files that exist only in memory.
class AnimationTest : public testing::Test, protected engine::FileSource {
protected:
    AnimationTest()
    {
        // The test owns the object that the engine would share.
        engine::Files::setSource({std::shared_ptr<void>(), this});
        scene_ = engine::Scene::create();
        engine::Input::get().cancelTouches(); // or a tap could be the second half of the last test's
        auto& director = engine::Director::get();
        if (director.running())
            director.replaceAll(scene_);
        else
            director.push(scene_);
        steps(1);
        for (auto* name : {"a.png", "b.png", "c.png"})
            engine::Textures::add(name, engine::Image(4, 4, engine::Bytes(64, 255)));
    }
    ~AnimationTest() override
    {
        GXSSBinaryLoader::removeBinaryDataCacheAll();
        engine::Files::setSource(nullptr);
    }

    static void steps(int count)
    {
        for (int i = 0; i < count; ++i)
            engine::Director::get().step();
    }

    /// An animation of one part whose x is its frame number, in points. `commands` are sent in their frames.
    static SSFile counter(int frames, int framesPerSecond, const std::map<int, std::string>& commands = {})
    {
        SSFile file;
        file.images = {"a.png"};
        file.data.framesPerSecond = static_cast<int16_t>(framesPerSecond);
        file.data.parts.push_back({0, 0, 0, "part"});
        for (int i = 0; i < frames; ++i) {
            GXSSEntry entry;
            entry.x = static_cast<int16_t>(2 * i);
            entry.sourceWidth = entry.sourceHeight = 4;
            if (auto command = commands.find(i); command != commands.end())
                entry.userData = std::make_unique<GXSSUserData>(GXSSUserData{{}, command->second});
            file.data.frames.emplace_back().push_back(std::move(entry));
        }
        return file;
    }

    void addFile(const std::string& name, const SSFile& file) { files_[name] = *writeSSFile(file); }

    std::optional<engine::Bytes> read(const std::string& name) override
    {
        ++reads_;
        return files_.contains(name) ? std::optional(files_[name]) : std::nullopt;
    }

    std::map<std::string, engine::Bytes> files_;
    int reads_ = 0;
    engine::Ref<engine::Scene> scene_;
};
