using Movra.Engine.Assets;

namespace Movra.Desktop;

/// <summary>What the first minute is made of. It is read on other threads while the window opens and the player looks at the title.</summary>
public static class FirstAssets
{
    private static readonly string[] s_atlases = ["ui", "title", "icons"];

    /// <summary>Each list in the order in which it is needed.</summary>
    private static readonly string[][] s_templates =
    [
        ["scenes/title", "scenes/zhucheng_cto"],
        ["scenes/start", "UI/LogoUI", "UI/UpdateUI", "UI/PlatformLoginUI", "UI/ZhuChengUI", "UI/UIMainUI"],
    ];

    public static void Read()
    {
        var store = AssetStore.Current;
        Task.Run(() => Array.ForEach(s_atlases, atlas => store.Load<SpriteAtlas>("atlases/" + atlas)));
        foreach (var list in s_templates)
            Task.Run(() => Array.ForEach(list, template => store.Load<Template>(template)));
    }
}
