/*
 * Reads, writes, lists and hashes files, and ends the program with a message when something is
 * wrong. A Task leaves its text in a variable of its thread, where fail() picks it up. Missing
 * files count as empty, while a failed write is fatal.
 */
#include "Files.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include <unistd.h>

namespace fs = std::filesystem;

namespace content {

namespace {

thread_local std::string task;

} // namespace

void fail(const std::string& problem)
{
    std::fprintf(stderr, "pack: %s%s\n", task.c_str(), problem.c_str());
    // Runs no destructors or exit handlers, which could take away what other threads still use.
    std::_Exit(1);
}

void failOver(const std::vector<std::string>& list, const std::string& problem)
{
    std::string lines;
    for (const std::string& line : list)
        lines += "\n  " + line;
    if (!lines.empty()) fail(problem + lines);
}

Task::Task(const std::string& what)
{
    task = what + ": ";
}

Task::~Task()
{
    // One text per thread and no stack: the end of an inner Task also clears the outer one's text.
    task.clear();
}

std::string readFile(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    std::string bytes(sizeOf(path), '\0');
    file.read(bytes.data(), std::streamsize(bytes.size()));
    bytes.resize(size_t(file.gcount()));
    return bytes;
}

void writeFile(const std::string& path, const std::string& bytes)
{
    makeFolder(path);
    // In the same folder, so that the rename stays within one file system. Threads share the
    // process number, so two of them must not write the same path at once.
    const std::string fresh = path + "." + std::to_string(getpid()); // another packer may write it too
    std::ofstream file(fresh, std::ios::binary);
    file.write(bytes.data(), std::streamsize(bytes.size()));
    // Closed before the check, because the last bytes may fail only when they are flushed.
    file.close();
    if (!file) {
        fail("can't write " + path);
    }
    fs::rename(fresh, path);
}

bool exists(const std::string& path)
{
    return fs::exists(path);
}

size_t sizeOf(const std::string& path)
{
    std::error_code missing;
    const auto size = fs::file_size(path, missing);
    return missing ? 0 : size;
}

void removeFile(const std::string& path)
{
    std::error_code missing;
    fs::remove(path, missing);
}

void makeFolder(const std::string& path)
{
    fs::create_directories(fs::path(path).parent_path());
}

std::vector<std::string> filesBelow(const std::string& folder, const std::string& ending)
{
    std::vector<std::string> found;
    if (!fs::is_directory(folder)) return found;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        const std::string path = entry.path().string();
        if (entry.is_regular_file() && path.ends_with(ending)) found.push_back(path);
    }
    // Folders are listed in no fixed order, and codeStamp() needs the same one each time.
    std::sort(found.begin(), found.end());
    return found;
}

uint64_t hashOf(const std::string& bytes, uint64_t start)
{
    uint64_t hash = start;
    for (unsigned char byte : bytes)
        hash = (hash ^ byte) * 1099511628211ull;
    return hash;
}

std::string hex(uint64_t number)
{
    char digits[17];
    std::snprintf(digits, sizeof digits, "%016llx", (unsigned long long)number);
    return digits;
}

} // namespace content
