using System.Diagnostics;
using Movra.Engine.Tests.Drawing;

namespace Movra.Game.Tests.Login;

/// <summary>A program that can't start says why in one line.</summary>
public sealed class ProgramStartTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-start-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [WindowFact]
    public async Task Dead_or_missing_display_is_told_also_where_there_is_one_of_another_kind()
    {
        Assert.Contains(":4711", await Complaint(_folder, ("DISPLAY", ":4711"), ("WAYLAND_DISPLAY", "wayland-0")));
        Assert.Contains("not set", await Complaint(_folder, ("DISPLAY", ""), ("WAYLAND_DISPLAY", "wayland-0")));
    }

    [WindowFact]
    public async Task Display_that_draws_too_little_is_told() =>
        Assert.Contains("needs OpenGL 3.3", await Complaint(_folder, ("MESA_GL_VERSION_OVERRIDE", "2.1")));

    [WindowFact]
    public async Task Data_folder_that_is_a_file_is_named_and_left_alone()
    {
        var file = Path.Combine(_folder, "letter");
        File.WriteAllText(file, "dear");
        Assert.Contains(file, await Complaint(file));
        Assert.Equal("dear", File.ReadAllText(file));
    }

    [WindowFact]
    public async Task Second_copy_leaves_the_data_folder_to_the_first()
    {
        using (new FileStream(Path.Combine(_folder, "lock"), FileMode.Create, FileAccess.ReadWrite, FileShare.None))
            Assert.Contains("running already", await Complaint(_folder));
        Assert.Equal(["lock"], Directory.EnumerateFiles(_folder).Select(Path.GetFileName));
    }

    [WindowFact]
    public async Task Damaged_database_is_named_and_left_alone()
    {
        var file = Path.Combine(_folder, "players.db");
        foreach (var text in (string[])["", new string('?', 5000)])
        {
            File.WriteAllText(file, text);
            Assert.Contains(file, await Complaint(_folder));
            Assert.Equal(text, File.ReadAllText(file));
        }
    }

    [WindowFact]
    public async Task Data_folder_is_kept_to_its_owner_once_it_is_the_games()
    {
        if (OperatingSystem.IsWindows())
            return;
        var owner = File.GetUnixFileMode(_folder);
        File.SetUnixFileMode(_folder, owner | UnixFileMode.OtherRead | UnixFileMode.OtherExecute);
        // It only makes the program end by itself.
        File.WriteAllText(Path.Combine(_folder, "players.db"), "");
        await Complaint(_folder);
        Assert.NotEqual(owner, File.GetUnixFileMode(_folder));

        File.WriteAllText(Path.Combine(_folder, "secrets.key"), "");
        await Complaint(_folder);
        Assert.Equal(owner, File.GetUnixFileMode(_folder));
    }

    [WindowFact]
    public async Task Players_are_the_users_own_though_he_starts_in_a_folder_with_those_of_another()
    {
        if (OperatingSystem.IsWindows())
            return;
        var others = Directory.CreateDirectory(Path.Combine(_folder, "Movra")).FullName;
        File.WriteAllText(Path.Combine(others, "secrets.key"), "");
        File.WriteAllText(Path.Combine(others, "players.db"), "");
        // Nobody, not even root, can make a folder there: the program ends by itself.
        File.WriteAllText(Path.Combine(_folder, ".local"), "");
        Assert.Contains(Path.Combine(_folder, ".local/share/Movra"),
            await Complaint(null, _folder, ("HOME", _folder), ("XDG_DATA_HOME", "")));
    }

    [WindowFact]
    public async Task It_goes_on_though_the_disk_with_its_output_is_full()
    {
        if (!File.Exists("/dev/full"))
            return;
        // Once it has started, it complains of these, and not to that disk.
        File.WriteAllText(Path.Combine(_folder, "settings"), "");
        using var program = Process.Start(new ProcessStartInfo(
            "sh", ["-c", "exec ./movra --data \"$0\" --verify \"$0/settings\" >/dev/full", _folder])
        {
            RedirectStandardError = true, WorkingDirectory = AppContext.BaseDirectory,
        })!;
        string? line;
        // Libraries may speak there, too.
        do
            line = await program.StandardError.ReadLineAsync();
        while (line?.StartsWith('E') == false);
        program.Kill();
        await program.WaitForExitAsync();
        Assert.StartsWith("Error: battles can't be checked", line);
    }

    private static Task<string> Complaint(string data, params (string Name, string Value)[] environment) =>
        Complaint(data, "", environment);

    private static async Task<string> Complaint(
        string? data, string folder, params (string Name, string Value)[] environment)
    {
        var start = new ProcessStartInfo(
            Path.Combine(AppContext.BaseDirectory, "movra"), data == null ? [] : ["--data", data])
        {
            RedirectStandardError = true, RedirectStandardOutput = true, WorkingDirectory = folder,
        };
        foreach (var (name, value) in environment)
            start.Environment[name] = value;
        using var program = Process.Start(start)!;
        var lines = await program.StandardError.ReadToEndAsync();
        await program.WaitForExitAsync();
        Assert.Equal(1, program.ExitCode);
        return Assert.Single(lines.Split('\n', StringSplitOptions.RemoveEmptyEntries));
    }
}
