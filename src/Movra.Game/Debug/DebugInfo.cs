using System.Runtime.InteropServices;

namespace Movra.Game;

/// <summary>Describes the machine and the program for the log.</summary>
public partial class DebugInfo : Component
{
    public static string GetHostInfo() => $"""
        platform: {RuntimeInformation.OSDescription}, {RuntimeInformation.ProcessArchitecture}
        runtime: {RuntimeInformation.FrameworkDescription}
        app version: {VersionNo.core_version_string}
        release_no: {VersionNo.release_no}
        """;
}
