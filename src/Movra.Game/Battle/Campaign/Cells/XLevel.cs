namespace Movra.Game;

/// <summary>
/// The cell of a level in a list: its stars, its rewards and the remaining attempts at a boss. The table "levels" is
/// optional.
/// </summary>
public sealed class XLevel : XUIBehaviour
{
    private IEnumerable<XViewBox> Items =>
        xWidget<XList>("ItemList").Select(static cell => cell.Object.Need<XViewBox>());

    public void SetStage(string levelID)
    {
        if (ConfigManager.GetConfig("levels", levelID) is { } row)
            SetStage(row, false);
        else
            GlobalManager.LogException(new KeyNotFoundException("no level " + levelID));
    }

    public void SetStage(JsonTree row, bool isShowGuideBtn)
    {
        var (type, times) = (row.GetEnum<MAINLINE_LEVEL_TYPE>("type"), row.GetInt("free_times"));
        var (isBoss, isTreasure) = (type == MAINLINE_LEVEL_TYPE.Boss, type == MAINLINE_LEVEL_TYPE.Treasure);
        var stars = isTreasure ? 0 : row.GetInt("star_level");
        Object.SetActive("StarLevel", stars > 0);
        xWidget<XStarLevel>("StarLevel").SetStarLevel(stars, "");
        Object.SetActive("reset", isBoss);
        Object.SetText("reset", $"{times - row.GetInt("cur_times")}/{times}");
        SetHighlight(false);
        xWidget<XList>("ItemList").Fill(row.GetStringList("drop_item_ids"), static (cell, item) =>
        {
            var box = cell.Need<XViewBox>();
            box.showTip = false;
            box.SetItem(item);
        });
        var prize = xWidget<XViewBox>("Box");
        prize.SetIcon(row.GetString("icon"));
        prize.SetBorder(XViewBox.GetItemQualityBorder(row.GetInt("border", 1)));
        Object.GetComponent<Sprite>().SetSpriteName(isTreasure ? "Group27" : "Group26");
        Object.SetActive("BossTag", isBoss);
        FindWidget<Label>("Name").SetTextKey(row.GetString("name"));
        Object.SetActive("Pass", isTreasure);
        Object.SetText("Pass", row.GetString("once"));
        Object.SetActive("GuideBtn", isShowGuideBtn);
    }

    public void SetListener(JsonTree userdata, UIEventCallback cb) => Object.SetListener(() => cb(userdata));

    /// <param name="b">False greys out the rewards and the name, and true shows them normally, despite the method's
    /// name.</param>
    public void SetGray(bool b)
    {
        foreach (var box in Items.Append(xWidget<XViewBox>("Box")))
            box.SetGray(!b);
        xLabel("Name").Color = b ? Color.White : XColorTable.NameToColor("gray");
    }

    public void SetEnable(bool b) => Object.NeedInChildren<Button>().Enabled = b;

    public void SetHighlight(bool b) => Object.SetActive("Highlight", b);
}
