/*
 * Checks a task that runs on its own thread and reports its end on the frame thread, and a watch
 * that reports changes below the documents. Promises make the test wait for the other threads, and
 * runPosted plays the frame thread.
 */
#include "framework/platform/CXBackgroundTask.h"
#include "framework/platform/CXBackupAttribute.h"
#include "framework/platform/CXFileSystemNotify.h"

#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"

#include <gtest/gtest.h>

#include <future>

#include "tests/support/JavaShell.h"

using namespace gorvanApp::platform;

TEST(BackgroundTask, RunsOnceAtATimeAndEndsOnTheFrameThread)
{
    struct Owner : CXBackgroundTaskInterface {
        std::promise<void> mayRun;
        std::promise<void> finished;
        std::thread::id ranOn, endedOn;
        void run(CXBackgroundTask&) override
        {
            // Holds the task in its run, so the second start surely meets a running one.
            mayRun.get_future().wait();
            ranOn = std::this_thread::get_id();
        }
        void didFinish(CXBackgroundTask&) override { finished.set_value(); }
        void didFinishOnGLThread(CXBackgroundTask&) override { endedOn = std::this_thread::get_id(); }
    } owner;
    JavaShell& shell = JavaShell::start();
    CXBackgroundTask task;
    EXPECT_FALSE(task.start(nullptr));
    EXPECT_TRUE(task.start(&owner));
    EXPECT_FALSE(task.start(&owner)) << "it still runs";
    owner.mayRun.set_value();
    owner.finished.get_future().wait();
    // The finished promise may be set before the call for the frame thread is posted, so one empty
    // round proves nothing.
    while (shell.runPosted() == 0)
        std::this_thread::yield();
    EXPECT_FALSE(owner.ranOn == std::this_thread::get_id());
    EXPECT_TRUE(owner.endedOn == std::this_thread::get_id());
}

TEST(FileSystemNotify, HearsOfChangesInTheDocumentsOnly)
{
    struct Listener : CXFileSystemNotifyEventListener {
        std::promise<void> heard;
        bool first = true;
        void fileSystemChanged(Event) override
        {
            // One write may cause several events, and setting a promise twice throws.
            if (std::exchange(first, false)) heard.set_value();
        }
    } listener;
    JavaShell::start();
    namespace Directory = gorvanBase::IO::Directory;
    // The process id keeps test runs at the same time apart.
    const std::string files = testing::TempDir() + "watched-" + std::to_string(getpid());
    ASSERT_TRUE(Directory::initialize(files));
    const std::string documents = Directory::getDocumentsPath();

    CXFileSystemNotify watch;
    CXFileSystemNotify other;
    watch.setEventListener(&listener);
    EXPECT_FALSE(watch.setPath("/etc"));
    EXPECT_FALSE(watch.setPath(documents + "/missing"));
    EXPECT_TRUE(watch.setPath(documents));
    EXPECT_FALSE(other.setPath(documents)) << "one watch a path";
    gorvanBase::IO::File::write(documents + "/new", "text");
    listener.heard.get_future().wait();

    EXPECT_FALSE(CXBackupAttribute::setSkipBackupAttributeAtPath(documents + "/new", true));
    EXPECT_TRUE(CXBackupAttribute::direcotryExistsAtPath(documents));
    EXPECT_FALSE(CXBackupAttribute::isInTargetDirectoryPath("/etc/passwd"));
    // The listener is detached before the files go, so their removal isn't reported to it.
    watch.setEventListener(nullptr);
    std::filesystem::remove_all(files);
}
