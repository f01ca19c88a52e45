using System.Diagnostics;
using Movra.Engine.Tests.Drawing;

namespace Movra.Game.Tests.Login;

/// <summary>
/// Starts the program in a process of its own. If it can't start, it must report the reason in one line.
/// </summary>
public sealed class ProgramStartTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-start-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [WindowFact]
    public async Task Missing_X11_display_is_reported_even_if_Wayland_is_configured()
    {
        Assert.Contains(":4711", await ReadStartError(_folder, ("DISPLAY", ":4711"), ("WAYLAND_DISPLAY", "wayland-0")));
        Assert.Contains("not set", await ReadStartError(_folder, ("DISPLAY", ""), ("WAYLAND_DISPLAY", "wayland-0")));
    }

    [WindowFact]
    public async Task Display_without_OpenGL_3_3_is_reported() =>
        Assert.Contains("needs OpenGL 3.3", await ReadStartError(_folder, ("MESA_GL_VERSION_OVERRIDE", "2.1")));

    [WindowFact]
    public async Task Data_folder_that_is_a_file_is_reported_and_not_changed()
    {
        var file = Path.Combine(_folder, "letter");
        File.WriteAllText(file, "dear");
        Assert.Contains(file, await ReadStartError(file));
        Assert.Equal("dear", File.ReadAllText(file));
    }

    [WindowFact]
    public async Task Second_instance_cannot_use_the_same_data_folder()
    {
        using (new FileStream(Path.Combine(_folder, "lock"), FileMode.Create, FileAccess.ReadWrite, FileShare.None))
            Assert.Contains("running already", await ReadStartError(_folder));
        Assert.Equal(["lock"], Directory.EnumerateFiles(_folder).Select(Path.GetFileName));
    }

    [WindowFact]
    public async Task Damaged_database_is_reported_and_not_changed()
    {
        var file = Path.Combine(_folder, "players.db");
        foreach (var text in (string[])["", new string('?', 5000)])
        {
            File.WriteAllText(file, text);
            Assert.Contains(file, await ReadStartError(_folder));
            Assert.Equal(text, File.ReadAllText(file));
        }
    }

    [WindowFact]
    public async Task Only_a_data_folder_that_belongs_to_the_game_is_made_private()
    {
        if (OperatingSystem.IsWindows())
            return;
        var oldMode = File.GetUnixFileMode(_folder);
        File.SetUnixFileMode(_folder, oldMode | UnixFileMode.OtherRead | UnixFileMode.OtherExecute);
        // The empty database makes the program exit, so the test needn't stop it.
        File.WriteAllText(Path.Combine(_folder, "players.db"), "");
        await ReadStartError(_folder);
        Assert.NotEqual(oldMode, File.GetUnixFileMode(_folder));

        // Marks the folder as the game's with a key, unless the first start has created one. The key must be valid,
        // because the program may read the key before it exits.
        var keyFile = Path.Combine(_folder, "secrets.key");
        if (!File.Exists(keyFile))
            File.WriteAllBytes(keyFile, new byte[32]);
        await ReadStartError(_folder);
        Assert.Equal(oldMode, File.GetUnixFileMode(_folder));
    }

    [WindowFact]
    public async Task Data_folder_does_not_depend_on_the_working_folder()
    {
        if (OperatingSystem.IsWindows())
            return;
        var otherProgramsFolder = Directory.CreateDirectory(Path.Combine(_folder, "Movra")).FullName;
        File.WriteAllText(Path.Combine(otherProgramsFolder, "secrets.key"), "");
        File.WriteAllText(Path.Combine(otherProgramsFolder, "players.db"), "");
        // Creates a file named ".local", so that not even root can create the data folder below it. The program then
        // exits and names the data folder.
        File.WriteAllText(Path.Combine(_folder, ".local"), "");
        Assert.Contains(Path.Combine(_folder, ".local/share/Movra"),
            await ReadStartError(null, _folder, ("HOME", _folder), ("XDG_DATA_HOME", "")));
    }

    [WindowFact]
    public async Task Program_keeps_running_if_the_disk_for_its_output_is_full()
    {
        if (!File.Exists("/dev/full"))
            return;
        // The program starts and then rejects the empty settings file. It reports that on the error stream, which isn't
        // redirected to the full disk.
        File.WriteAllText(Path.Combine(_folder, "settings"), "");
        using var program = Process.Start(new ProcessStartInfo(
            "sh", ["-c", "exec ./movra --data \"$0\" --verify \"$0/settings\" >/dev/full", _folder])
        {
            RedirectStandardError = true, WorkingDirectory = AppContext.BaseDirectory,
        })!;
        string? line;
        // Skips lines that libraries write to the same stream.
        do
            line = await program.StandardError.ReadLineAsync();
        while (line?.StartsWith('E') == false);
        program.Kill();
        await program.WaitForExitAsync();
        Assert.StartsWith("Error: battles can't be checked", line);
    }

    private static Task<string> ReadStartError(string dataFolder, params (string Name, string Value)[] environment) =>
        ReadStartError(dataFolder, "", environment);

    private static async Task<string> ReadStartError(
        string? dataFolder, string workingFolder, params (string Name, string Value)[] environment)
    {
        var startInfo = new ProcessStartInfo(
            Path.Combine(AppContext.BaseDirectory, "movra"), dataFolder == null ? [] : ["--data", dataFolder])
        {
            RedirectStandardError = true, RedirectStandardOutput = true, WorkingDirectory = workingFolder,
        };
        foreach (var (name, value) in environment)
            startInfo.Environment[name] = value;
        using var program = Process.Start(startInfo)!;
        var errorOutput = await program.StandardError.ReadToEndAsync();
        await program.WaitForExitAsync();
        Assert.Equal(1, program.ExitCode);
        return Assert.Single(errorOutput.Split('\n', StringSplitOptions.RemoveEmptyEntries));
    }
}
