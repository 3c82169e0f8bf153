#include "engine/director/app.h"

namespace engine {

namespace {

App* present = nullptr;

} // namespace

App* App::get()
{
    return present;
}

App::App()
{
    present = this;
}

App::~App()
{
    if (present == this) present = nullptr;
}

} // namespace engine
