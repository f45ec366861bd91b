#include <clocale>
#include <cstdlib>

/** Hosts may write decimal commas; tests that are linked with this run as in one of them. */
static const bool isInHost = [] {
    setenv("LOCPATH", HOST_LOCALES, 1);
    if (!std::setlocale(LC_ALL, "de_DE.UTF-8")) std::abort();
    return true;
}();
