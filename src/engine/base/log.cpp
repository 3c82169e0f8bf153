/*
 * Hands each line to one replaceable function, or to standard error while none is set.
 */
#include "engine/base/log.h"

#include "engine/base/immortal.h"

#include <cstdio>

namespace engine {

namespace {

std::function<void(const std::string&)>& writer()
{
    using Writer = std::function<void(const std::string&)>;
    static Writer& writer = immortal<Writer>(); // for threads that outlive `main`
    return writer;
}

} // namespace

void log(const std::string& line)
{
    if (writer())
        writer()(line);
    else
        std::fprintf(stderr, "%s\n", line.c_str());
}

void setLog(std::function<void(const std::string&)> to)
{
    // An empty function brings standard error back, since log tests for one at each call.
    writer() = std::move(to);
}

} // namespace engine
