# Shared by ./play, ./test and workshop/make: installs what is missing, and says what and why.
# Sourced from the root of the repository.

export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1

have() { command -v "$1" >/dev/null 2>&1; }

as_root() {
    if [ "$(id -u)" = 0 ]; then "$@"; elif have sudo; then sudo "$@"; else return 1; fi
}

installed() { [ "$(dpkg-query -W -f='${db:Status-Status}' "$1" 2>/dev/null)" = installed ]; }

# A fresh machine often updates itself in the background, and apt lets only one program work at a time.
apt_get() {
    local output tries=0
    until output=$(as_root env DEBIAN_FRONTEND=noninteractive LC_ALL=C apt-get -qq "$@" 2>&1); do
        [[ $output == *"Could not get lock"* ]] && [ $((++tries)) -le 300 ] || return 1
        [ "$tries" -gt 1 ] || echo "Another program is installing something: waiting for it, ten minutes at most."
        sleep 2
    done
}

refresh_package_lists() {
    [ -n "${lists_are_fresh:-}" ] || apt_get update || true
    lists_are_fresh=1
}

# need WHY PACKAGE...: installs those of the packages that are missing.
need() {
    local why=$1 missing=() package
    shift
    have apt-get || return 0
    for package in "$@"; do installed "$package" || missing+=("$package"); done
    [ ${#missing[@]} -gt 0 ] || return 0
    echo "Installing ${missing[*]}: $why."
    refresh_package_lists
    apt_get install -y --no-install-recommends "${missing[@]}" && return 0
    echo "That failed. As root, please run: apt-get install ${missing[*]}" >&2
    return 1
}

# need_library WHY FILE PATTERN: for a library whose package is named differently in each release.
need_library() {
    have apt-get || return 0
    case "$(PATH=$PATH:/sbin ldconfig -p)" in *"$2"*) return 0 ;; esac
    refresh_package_lists
    need "$1" "$(apt-cache search --names-only "$3" | cut -d' ' -f1 | sort -V | tail -n 1)"
}

have_sdk() { have dotnet && compgen -G "$(dirname "$(readlink -f "$(command -v dotnet)")")/sdk/10.*" >/dev/null; }

need_dotnet() {
    need_library ".NET sorts and formats texts with it" libicuuc.so '^libicu[0-9]+$'
    need_library ".NET hashes and encrypts with it" libssl.so '^libssl[0-9][0-9.]*(t64)?$'
    need "the build's packages come over HTTPS" ca-certificates
    have_sdk && return 0

    local own=$HOME/.dotnet script
    if ! compgen -G "$own/sdk/10.*" >/dev/null; then
        refresh_package_lists
        if apt-cache show dotnet-sdk-10.0 >/dev/null 2>&1; then
            need "the game is written in C#" dotnet-sdk-10.0 && hash -r && have_sdk && return 0
        fi
        need "it fetches the .NET SDK" curl || true
        echo "Installing the .NET 10 SDK into $own: the game is written in C#."
        script=$(mktemp)
        curl -fsSL --connect-timeout 20 https://dot.net/v1/dotnet-install.sh -o "$script" 2>/dev/null &&
            bash "$script" --channel 10.0 --install-dir "$own" >/dev/null || true
        rm -f "$script"
    fi
    export DOTNET_ROOT=$own PATH=$own:$PATH
    hash -r
    have_sdk && return 0
    echo "The .NET 10 SDK could not be fetched: please install it (package dotnet-sdk-10.0) and run this again." >&2
    return 1
}

need_hand_font() {
    local fonts=content/fonts work weight
    [ -f "$fonts/PlaypenSans_800ExtraBold.ttf" ] && return 0
    if have npm; then
        echo "Fetching Playpen Sans: the game's hand-lettered face."
        work=$(mktemp -d)
        if (cd "$work" && npm pack --silent @expo-google-fonts/playpen-sans@0.4.1 >/dev/null 2>&1 && tar xzf ./*.tgz); then
            mkdir -p "$fonts"
            cp "$work/package/LICENSE_FONT" "$fonts/"
            for weight in 600SemiBold 700Bold 800ExtraBold; do cp "$work/package/$weight/PlaypenSans_$weight.ttf" "$fonts/"; done
        fi
        rm -rf "$work"
    fi
    [ -f "$fonts/PlaypenSans_800ExtraBold.ttf" ] && return 0
    echo "Playpen Sans comes through npm, which is not to be had here: Andika or a system font stands in."
    need "it stands in for the hand-lettered face" fonts-sil-andika || true
}

need_everything_to_play() {
    need_dotnet
    need "they draw, even without a graphics card" libgl1 libegl1 libgl1-mesa-dri
    need "they hold the letters of every language" fonts-noto-core fonts-noto-cjk
    [ -z "${DISPLAY:-}" ] || need_window_libraries
    [ -z "${WAYLAND_DISPLAY:-}" ] || need "they give the window a title bar" libdecor-0-0 libdecor-0-plugin-1-cairo || true
    need_hand_font
}

need_window_libraries() {
    need "they open a window" libx11-6 libxext6 libxcursor1 libxi6 libxfixes3 libxrandr2
}
