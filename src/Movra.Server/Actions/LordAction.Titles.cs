namespace Movra.Server;

internal sealed partial class LordAction
{
    public void lordAchievementView() => Achievements.GrantRewardsAndFillView(Player, Reply);

    public void lordTitleView()
    {
        foreach (var title in Achievements.Titles(Player))
            Reply[title] = 1;
    }

    /// <summary>Sets the title that the lord wears. An empty one takes it off.</summary>
    public void setLordTitle()
    {
        var title = Form.Id("title");
        Player.Data.Set("lord.title",
            title.Length == 0 || Achievements.Titles(Player).Contains(title)
            ? title : throw RefusalException.Impossible());
    }
}
