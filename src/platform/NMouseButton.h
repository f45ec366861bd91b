#pragma once

struct NMouseButton {
    enum { Left, Right, Middle };
};
