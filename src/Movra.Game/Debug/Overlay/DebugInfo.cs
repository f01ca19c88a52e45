using System.Runtime.InteropServices;
using System.Text;

namespace Movra.Game;

/// <summary>
/// An overlay with frame rates, memory use and network traffic. Also describes the device and the loaded assets for the
/// log.
/// </summary>
public partial class DebugInfo : Component
{
    private const float updateInterval = 0.5f;
    private const int MiB = 1 << 20;

    private static readonly StringBuilder m_sb = new();
    private static SceneObject? inst;

    private double lastInterval;
    private int frames;
    private int logicFrames;

    public static int fps { get; private set; }

    public static int battleLogicFps { get; private set; }

    /// <summary>The duration of the last ping in milliseconds, or -1 if it failed.</summary>
    public static float ping_val { get; private set; }

    /// <summary>Whether the overlay is visible. It is created when it is first shown.</summary>
    public static bool showDebug
    {
        get => inst != null && inst.ActiveSelf;
        set
        {
            if (value && inst == null && DebugSettings.IsOn)
                inst = CreateOverlay("DebugOverlay");
            if (inst != null)
                inst.SetActive(value);
        }
    }

    /// <summary>
    /// Creates an overlay. It stays open when all screens are closed, because it isn't a screen itself.
    /// </summary>
    public static SceneObject CreateOverlay(string template)
    {
        var overlay = GlobalManager.CreateTemplate(UIMgr.desktopRoot, template)!;
        overlay.SetLayerRecursively(UIMgr.desktopRoot.Layer);
        return overlay;
    }

    /// <summary>
    /// Describes the program and the device. Leaves out anything that identifies the individual device.
    /// </summary>
    public static string GetHostInfo() => $"""
        platform: {RuntimeInformation.OSDescription}, {RuntimeInformation.ProcessArchitecture}
        runtime: {RuntimeInformation.FrameworkDescription}
        app version: {VersionNo.core_version_string}
        release_no: {VersionNo.release_no}
        identifier: {DeviceInfo.Current.PackageId}
        player data path: {GameHost.Current.Options.ContentFolder}
        persistent data path: {DeviceInfo.Current.DataFolder}
        systemLanguage : {DeviceInfo.Current.Language}
        system memory : {DeviceInfo.Current.MemoryMegabytes}
        device model : {DeviceInfo.Current.Model}
        device type : {DeviceInfo.Current.Platform}
        """;

    /// <summary>
    /// Describes performance and traffic. Memory is in MiB: "total" is used by the whole program, "used" is committed
    /// for the heap, "mono" is the heap's size and its occupied part, and "gc" is occupied by objects.
    /// </summary>
    public static string GetProfilerInfo()
    {
        var memory = GC.GetGCMemoryInfo();
        var objectMemory = GC.GetTotalMemory(false) / MiB;
        m_sb.Clear().Append(CultureInfo.InvariantCulture, $"""
            fps {fps} battleLogicFps {battleLogicFps}
            total {Environment.WorkingSet / MiB}
            used {memory.TotalCommittedBytes / MiB}
            mono {memory.HeapSizeBytes / MiB},{(memory.HeapSizeBytes - memory.FragmentedBytes) / MiB}
            gc {objectMemory}
            """);
        (string, MsgStat)[] channels = [("ws_send", socket_send), ("ws_rcv", socket_rcv), ("http_send", http_send),
            ("http_rcv", http_rcv)];
        foreach (var (name, stat) in channels)
            m_sb.Append(CultureInfo.InvariantCulture,
                $"\n{name}    {stat.count} {stat.len} {stat.avg_size} {stat.max_len}");
        return m_sb.ToString();
    }

    public static void DumpResourceInfo()
    {
        var loaded = AssetStore.Current.LoadedAssets.Select(static asset => (Kind: asset.GetType().Name, asset.Name))
            .Concat(AllObjects().SelectMany(static o => o.Components)
                .Where(static component => component is XUI or ParticleSystem)
                .Select(static component =>
                    (Kind: component is XUI ? nameof(XUI) : component.GetType().Name, component.Name)));
        foreach (var group in loaded.GroupBy(static entry => entry.Kind, static entry => entry.Name))
            Log.Info($"{group.Key} {group.Count()}\n{string.Join('\n', group)}");
        AssetBundleManager.instance.DumpBundleInfo();
    }

    /// <summary>
    /// Returns all scene objects, including hidden ones and those that are kept when the scene changes.
    /// </summary>
    public static IEnumerable<SceneObject> AllObjects() => GameHost.Current.Scenes.Roots.SelectMany(WithDescendants);

    public static IEnumerable<SceneObject> WithDescendants(SceneObject top) =>
        top.Children.SelectMany(WithDescendants).Prepend(top);

    public static void StartPing()
    {
        var start = Time.RealNow;
        GlobalManager.instance.http.Get("/ping", (_, status, _) =>
        {
            ping_val = status == "ok" ? MathF.Round((float)(Time.RealNow - start) * 1000) : -1;
            Log.Info($"ping {ping_val}");
        });
    }

    protected override void OnEnabled() => (lastInterval, frames) = (Time.RealNow, 0);

    protected override void OnFrame()
    {
        frames++;
        var seconds = Time.RealNow - lastInterval;
        var stepCount = GlobalManager.instance.battleTimeMgr.frameCount;
        if (seconds <= updateInterval)
            return;
        // Math.Max prevents a negative rate after a new battle has begun, because every battle counts its steps from 0.
        (fps, battleLogicFps) = ((int)(frames / seconds), (int)(Math.Max(0, stepCount - logicFrames) / seconds));
        lastInterval = Time.RealNow;
        frames = 0;
        logicFrames = stepCount;
        Object.Need<Label>().Text = GetProfilerInfo();
        var panel = Object.GetComponentInParent<Panel>()!;
        if (UIMgr.GetMaxPanelDepth(panel) is var highest && panel.Depth < highest)
            panel.Depth = highest + 1;
    }
}
