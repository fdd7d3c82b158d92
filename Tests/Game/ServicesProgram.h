#pragma once
#include <netinet/in.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <random>
#include <string>
#include <vector>

// The real services or rooms, as a program of their own that a test
// starts, disturbs and kills. What they keep lasts as long as this object.
class ServicesProgram {
public:
    explicit ServicesProgram(
        const char* name = "services", std::vector<std::string> options = {}, const std::string& place = "")
        : folder(std::filesystem::temp_directory_path() / (name + place + "-" + std::to_string(getpid()))),
          _name(name),
          _options(std::move(options)) {
        Start();
    }
    ~ServicesProgram() {
        Kill();
        std::error_code ignored;
        std::filesystem::remove_all(folder, ignored);
    }

    // A second start takes the same port.
    void Start() {
        if (!_port) _port = FreePort();
        int pipe[2];
        if (::pipe(pipe)) throw std::runtime_error("no pipe for the services");
        const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / _name;
        const std::string port = std::to_string(_port);
        std::vector<std::string> all{_name, "--data", folder, "--port", port, "--listen", address};
        all.insert(all.end(), _options.begin(), _options.end());
        std::vector<char*> arguments;
        for (std::string& one : all) arguments.push_back(one.data());
        arguments.push_back(nullptr);
        _process = fork();
        if (_process == 0) {
            std::signal(SIGXFSZ, SIG_IGN);     // see FillDisk
            prctl(PR_SET_PDEATHSIG, SIGKILL);  // a test that crashes leaves nobody behind
            const rlimit files{mostFiles, mostFiles};
            if (mostFiles) setrlimit(RLIMIT_NOFILE, &files);
            dup2(pipe[1], 1);
            dup2(pipe[1], 2);  // nobody listens after the greeting
            execv(program.c_str(), arguments.data());
            _exit(1);
        }
        close(pipe[1]);
        for (char character; read(pipe[0], &character, 1) == 1 && character != '\n';) _greeting += character;
        close(pipe[0]);
        if (_greeting.find(" ready: ") == std::string::npos) throw std::runtime_error(_name + (": " + _greeting));
        root = _greeting.substr(_greeting.rfind(' ') + 1);
        _greeting.clear();
    }
    void Kill() { End(SIGKILL); }
    void End(int signal = SIGTERM) {
        if (_process <= 0) return;
        kill(_process, signal);
        waitpid(_process, nullptr, 0);
        _process = 0;
    }
    // By itself.
    bool HasEnded() {
        if (_process > 0 && waitpid(_process, nullptr, WNOHANG) > 0) _process = 0;
        return !_process;
    }

    // Seconds of processor time that its first thread has taken.
    double Used() const {
        double used = 0;
        std::ifstream("/proc/" + std::to_string(_process) + "/schedstat") >> used;
        return used / 1e9;
    }

    // Bytes that it takes at this moment.
    int64_t Memory() const {
        int64_t all = 0, used = 0;
        std::ifstream("/proc/" + std::to_string(_process) + "/statm") >> all >> used;
        return used * sysconf(_SC_PAGESIZE);
    }

    // Nothing more can be written, until there is room again. They have to run.
    void FillDisk(bool full = true) const {
        const rlimit size{full ? 1 : RLIM_INFINITY, RLIM_INFINITY};
        if (prlimit(_process, RLIMIT_FSIZE, &size, nullptr))
            throw std::runtime_error("the size of files can't be limited");
    }

    // The paths that were asked for, in order.
    std::vector<std::string> Asked() const {
        std::vector<std::string> paths;
        std::ifstream log(folder / "services.log");
        for (std::string line; std::getline(log, line);) {
            const size_t from = line.find("\"address\":\"") + 11;
            paths.push_back(line.substr(from, line.find('"', from) - from));
        }
        return paths;
    }
    std::string Certificate() const { return folder / "services.pem"; }
    int Port() const { return _port; }

    std::string root;                   // their address
    std::string address = "127.0.0.1";  // where they can be reached from their next start on
    rlim_t mostFiles = 0;               // that they may open from their next start on; 0: as many as usual
    const std::filesystem::path folder;

private:
    // None of those that the system gives to whoever connects to somebody: between two starts it might be taken.
    static int FreePort() {
        constexpr int first = 10'000, count = 20'000;
        std::random_device any;  // other tests may run beside these
        while (true) {
            const int port = first + int(any() % count), probe = socket(AF_INET, SOCK_STREAM, 0);
            sockaddr_in address{};
            address.sin_family = AF_INET;
            address.sin_port = htons(uint16_t(port));
            const bool isFree = !bind(probe, reinterpret_cast<sockaddr*>(&address), sizeof address);
            close(probe);
            if (isFree) return port;
        }
    }

    const char* const _name;
    const std::vector<std::string> _options;  // further ones
    pid_t _process = 0;
    int _port = 0;
    std::string _greeting;
};
