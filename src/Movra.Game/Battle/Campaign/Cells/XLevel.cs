namespace Movra.Game;

/// <summary>A level in a list, with its stars, its rewards and, for a boss, the remaining attempts.</summary>
public sealed class XLevel : XUIBehaviour
{
    private IEnumerable<XViewBox> Items =>
        xWidget<XList>("ItemList").Select(static cell => cell.Object.Need<XViewBox>());

    /// <summary>Shows a row of the table "levels". Logs an error if there is no such row.</summary>
    public void SetStage(string levelID)
    {
        if (ConfigManager.GetConfig("levels", levelID) is { } row)
            SetStage(row, false);
        else
            GlobalManager.LogException(new KeyNotFoundException("no level " + levelID));
    }

    public void SetStage(JsonTree row, bool isShowGuideBtn)
    {
        var (type, maxAttempts) = (row.GetEnum<MAINLINE_LEVEL_TYPE>("type"), row.GetInt("free_times"));
        var (isBoss, isTreasure) = (type == MAINLINE_LEVEL_TYPE.Boss, type == MAINLINE_LEVEL_TYPE.Treasure);
        var stars = isTreasure ? 0 : row.GetInt("star_level");
        Object.SetActive("StarLevel", stars > 0);
        xWidget<XStarLevel>("StarLevel").SetStarLevel(stars, "");
        Object.SetActive("reset", isBoss);
        Object.SetText("reset", $"{maxAttempts - row.GetInt("cur_times")}/{maxAttempts}");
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

    /// <param name="isNormal">True shows the rewards and the name normally; false greys them out.</param>
    public void SetGray(bool isNormal)
    {
        foreach (var box in Items.Append(xWidget<XViewBox>("Box")))
            box.SetGray(!isNormal);
        xLabel("Name").Color = isNormal ? Color.White : XColorTable.NameToColor("gray");
    }

    public void SetEnable(bool isEnabled) => Object.NeedInChildren<Button>().Enabled = isEnabled;

    public void SetHighlight(bool isHighlighted) => Object.SetActive("Highlight", isHighlighted);
}
