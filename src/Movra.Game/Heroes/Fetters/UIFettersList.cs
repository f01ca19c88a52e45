/*
 * Fills a list with a picture tile for each bond and opens the bond's own screen on a tap. Draw
 * names each tile after its bond, and UpdateRed builds the red point's path from that name, so the
 * tiles must be filled before the marks are set.
 */
namespace Movra.Game;

/// <summary>Lists the bonds between heroes, each as a picture.</summary>
public class UIFettersList : HeroDialog
{
    public static void Show() => ShowIfUnlocked("FettersListUI", JsonTree.Empty);

    /// <summary>
    /// Serves both bond screens, so the lock is checked in one place. While the function is locked,
    /// the player gets the controller's tip instead of the screen.
    /// </summary>
    internal static void ShowIfUnlocked(string screen, JsonTree arguments)
    {
        if (FettersController.CheckFunctionUnlock(out var tip))
            UIMgr.instance.ShowUI(screen, arguments);
        else
            ShowMessage(tip!);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // A changed red point updates the marks alone and leaves the tiles as they are.
        RedPoints.SetEventListener(FettersController.RED_POINT_PATH, this, _ => UpdateRed());
    }

    protected override void Draw()
    {
        List("list").Fill(FettersController.GetAllFettersConfig(), static (tile, config) =>
        {
            tile.Name = config.m_id;
            tile.SetText("Label", config.LocalizationName);
            tile.NeedInChildren<Picture>().Texture = ResourceManager.LoadTexture(config.SmallBg);
            tile.SetListener(() => UIFettersInfo.Show(config));
        });
        UpdateRed();
    }

    private void UpdateRed()
    {
        foreach (var tile in List("list"))
            tile.Object.SetGuidePoint(RedPoints.IsNeedHandle($"{FettersController.RED_POINT_PATH}.{tile.Object.Name}"));
    }
}
