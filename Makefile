# `make` lists what there is.

help:
	@sed -n 's/^\([a-z]*\):.*## /  make \1\t/p' $(MAKEFILE_LIST) | expand -t 20

try: own-user packages ## compress a drum loop, and hear what the plug-in does
	@$(call build-plugin,build/try)
	@build/release/tools/host/host build/try/.vst3/NBrevane.vst3 drums build/try/drums.wav "Threshold=-24 dB" "Ratio=4"

install: own-user packages ## build the plug-in and put it where your hosts look: ~/.vst3 and ~/.vst
	@$(remove-second-style)
	@$(call build-plugin,"$${HOME:?}")
	@echo "NBrevane is installed below $$HOME. Let your host scan for new plug-ins."

uninstall: own-user ## take it away again, but no styles that you have added
	@$(remove-second-style)
	@for path in ~/.vst3/NBrevane.vst3 ~/.vst/NBrevane.so ~/.vst/NTexturedStyles; do \
		test ! -e "$$path" || find "$$path" $(is-ours) -print -delete; \
	done

test: tools ## build and run every test
	@$(call run-tests,release)

check: test ## what CI runs: the tests, and again under the address and undefined-behaviour sanitizers
	@$(call run-tests,sanitize)

threads: tools ## run every test under the thread sanitizer
	@$(call run-tests,threads)

bench: tools ## measure speed beside other libraries
	cmake --preset release
	cmake --build build/release
	build/release/benchmarks/benchmarks

pictures: packages ## show all pictures in build/pictures.png, in three sizes and enlarged
	@mkdir -p build
	resources/make_package.py resources/*/*.xml --overview build/pictures.png

gallery: tools ## show every control in build/gallery.png, windows and generators beside it
	cmake --preset release
	cmake --build build/release --target gallery
	build/release/tools/gallery/gallery build/gallery.png build/windows.png build/generators.png

generators: tools ## open the editors of signal generators, without a host
	cmake --preset release
	cmake --build build/release --target generators
	build/release/tools/generators/generators

format: tools ## lay out the code as .clang-format says
	git ls-files -z --cached --others --exclude-standard '*.h' '*.cpp' | xargs -0 clang-format -i

packages: ## install what the plug-in is built from: packages.txt
	@tools/install-packages packages.txt

tools: ## install also what developers need: tests/packages.txt
	@tools/install-packages packages.txt tests/packages.txt

clean: ## remove all that was built
	rm -rf build

# With sudo, all that is built would belong to root, and ~ would be root's home folder.
own-user:
	@test "$$(id -u)" != 0 || test "$${SUDO_USER:-$${DOAS_USER:-root}}" = root || \
		{ echo "Run make without sudo: hosts look for plug-ins in your own home folder." >&2; exit 1; }

define build-plugin
cmake --preset release -DBUILD_TESTING=OFF && cmake --build build/release --target NBrevane host && cmake --install build/release --prefix $(1)
endef

# Users may have put styles of their own beside ours.
is-ours = \( -name 'NBrevane.*' ! -type d -o -name Silver.nrf -o -type d -empty \)

# Older versions installed their style twice.
define remove-second-style
for folder in ~/.vst ~/.vst3/NBrevane.vst3/Contents/Resources; do \
	cd "$$folder/NTexturedStyles" 2>/dev/null && cmp -s Silver.nrf Default.nrf && rm Default.nrf; \
done; true
endef

define run-tests
cmake --preset $(1) && cmake --build build/$(1) && ctest --test-dir build/$(1) --parallel $$(nproc) --output-on-failure
endef

.PHONY: help try install uninstall test check threads bench pictures gallery generators format packages tools clean \
	own-user
