namespace Movra.Game;

/// <summary>A dungeon in a list, with the stars won there.</summary>
public sealed class XDungeon : XUIBehaviour
{
    private XTextureWithMask Icon => xWidget<XTextureWithMask>("Icon");

    /// <summary>Shows a row of the table "dungeons", or an empty cell if there is no such row.</summary>
    public void SetDungeon(string dungeonID) =>
        SetDungeon(ConfigManager.GetConfig("dungeons", dungeonID) ?? JsonTree.Empty);

    public void SetDungeon(JsonTree row)
    {
        Clear();
        SetLock(false);
        Icon.SetTextureBySpriteName(row.GetString("icon"));
        FindWidget<Label>("Name").SetTextKey(row.GetString("name"));
    }

    public void Clear()
    {
        SetGray(false);
        Object.SetActive("Process", false);
        Object.SetActive("Perfect", false);
        Object.NeedInChildren<Button>().Enabled = true;
    }

    public void SetLock(bool isLocked)
    {
        Object.SetActive("Lock", isLocked);
        Object.SetActive("Icon", !isLocked);
    }

    public void SetGray(bool isGray) => Icon.SetGray(isGray);

    /// <summary>Shows how many of the dungeon's stars the player has won.</summary>
    public void SetProcess(int starsWon, int maxStars)
    {
        Object.SetActive("Process", true);
        var bar = xWidget<XSmoothSlideBar>("Process");
        bar.SetTargetValue(maxStars > 0 ? (float)starsWon / maxStars : 0);
        bar.SetText($"{starsWon}/{maxStars}");
        Object.SetActive("Perfect", starsWon == maxStars);
    }

    public void SetListener(JsonTree userdata, UIEventCallback cb) => Object.SetListener(() => cb(userdata));
}
