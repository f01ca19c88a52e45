namespace Movra.Game;

/// <summary>Extension methods that fill the templates "rankmark" and "rankband" with ranks and their rewards.</summary>
public static class RankViews
{
    /// <summary>Shows a medal for the first three ranks, otherwise the rank or the range of ranks.</summary>
    public static void SetRankNo(this SceneObject row, int start, int end)
    {
        row.SetActive("RankNoIcon", start < 4);
        row.SetActive("RankNoLabel", start >= 4);
        row.GetWidget<Sprite>("RankNoIcon").SetSpriteName(start switch { 1 => "1st", 2 => "2nd", _ => "3rd" });
        row.SetText("RankNoLabel", start == end ? $"{start}" : $"{start}-{end}");
    }

    public static void SetRankNoText(this SceneObject row, string text)
    {
        row.SetActive("RankNoIcon", false);
        row.SetActive("RankNoLabel", true);
        row.SetText("RankNoLabel", text);
    }

    public static void ShowRankRewards(this SceneObject row, int start, int end, JsonTree goods)
    {
        row.SetRankNo(start, end);
        row.GetWidget<XList>("Rewards").Fill(goods.GetKeys(),
            (box, id) => box.Need<XZubViewBox>().SetItem(id, goods.GetInt(id)));
    }
}
