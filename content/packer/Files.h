#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace content {

/// Says what is wrong with the content and ends the program; from any thread.
[[noreturn]] void fail(const std::string& problem);
/// The same with a list of all that is wrong in this way; does nothing when there is none.
void failOver(const std::vector<std::string>& list, const std::string& problem);
/// What this thread reads or makes while one of these lives; fail() says it too.
class Task {
public:
    explicit Task(const std::string& what);
    ~Task();
    Task(const Task&) = delete;
};

/// The whole file; empty when there is none.
std::string readFile(const std::string& path);
/// Writes a new file and puts it in place of the old one in one step, so that nobody reads half a file.
void writeFile(const std::string& path, const std::string& bytes);
bool exists(const std::string& path);
/// In bytes; 0 when there is none.
size_t sizeOf(const std::string& path);
void removeFile(const std::string& path);
/// Makes the folder that a file of this path lies in.
void makeFolder(const std::string& path);
/// Files with that ending below a folder, by name.
std::vector<std::string> filesBelow(const std::string& folder, const std::string& ending = "");

uint64_t hashOf(const std::string& bytes, uint64_t start = 1469598103934665603ull);
std::string hex(uint64_t number);

} // namespace content
