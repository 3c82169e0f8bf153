#include "framework/core/threading/Confinement.h"

#include <cerrno>
#include <cstddef>
#include <cstdint>
#include <linux/audit.h>
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <sys/prctl.h>
#include <sys/syscall.h>
#include <vector>

namespace gorvanBase::Threading {

namespace {

// The numbers of the calls below are those of one kind of processor; a program can use another's.
#if defined(__x86_64__)
constexpr uint32_t kProcessor = AUDIT_ARCH_X86_64;
#elif defined(__aarch64__)
constexpr uint32_t kProcessor = AUDIT_ARCH_AARCH64;
#else
constexpr uint32_t kProcessor = 0;
#endif

/// Open files and sockets, memory, its own time, and the end. The last three are for the sanitizers, which
/// try with a pipe of their own whether memory can be read.
constexpr uint32_t kAllowed[] = {SYS_pread64,    SYS_pwrite64, SYS_recvfrom, SYS_sendto,
                                 SYS_brk,        SYS_mmap,     SYS_munmap,   SYS_mremap,
                                 SYS_mprotect,   SYS_madvise,  SYS_futex,    SYS_setitimer,
                                 SYS_exit_group, SYS_pipe2,    SYS_write,    SYS_close};

/// A program for the kernel, which runs it before each call.
std::vector<sock_filter> makeFilter()
{
    constexpr auto load = [](size_t field) -> sock_filter {
        return BPF_STMT(BPF_LD | BPF_W | BPF_ABS, static_cast<uint32_t>(field));
    };
    constexpr auto skipUnless = [](uint32_t value) -> sock_filter {
        return BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, value, 0, 1);
    };
    constexpr sock_filter kAllow = BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW);
    constexpr sock_filter kRefuse = BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ERRNO | EPERM);

    std::vector<sock_filter> filter = {load(offsetof(seccomp_data, arch)),
                                       BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, kProcessor, 1, 0), kRefuse,
                                       load(offsetof(seccomp_data, nr))};
    for (const uint32_t call : kAllowed)
        filter.insert(filter.end(), {skipUnless(call), kAllow});
    filter.push_back(kRefuse);
    return filter;
}

} // namespace

bool confineThisProcess()
{
    std::vector<sock_filter> filter = makeFilter();
    const sock_fprog program = {static_cast<unsigned short>(filter.size()), filter.data()};
    return kProcessor != 0 && prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) == 0 &&
           prctl(PR_SET_SECCOMP, SECCOMP_MODE_FILTER, &program) == 0;
}

} // namespace gorvanBase::Threading
