# Installs the system libraries for an OpenGL window where they are missing (Debian and its relatives).
# Sourced by play and check; further packages may be named in $extra.
missing=
for package in libgl1 libgl1-mesa-dri libglx-mesa0 ${extra:-}; do
  dpkg -s "$package" >/dev/null 2>&1 || missing="$missing $package"
done
if [ -n "$missing" ] && command -v apt-get >/dev/null; then
  sudo=; [ "$(id -u)" = 0 ] || sudo=sudo
  $sudo apt-get update -qq && DEBIAN_FRONTEND=noninteractive $sudo apt-get install -y -qq $missing >/dev/null
fi
command -v dotnet >/dev/null || { echo "The .NET 10 SDK is missing: see https://dot.net" >&2; exit 1; }
