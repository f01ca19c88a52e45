namespace Movra.Game;

/// <summary>A monster with a bar for its remaining life.</summary>
public sealed class XMapMonster : XMapItem
{
    protected override string TapTarget => "monster";

    public override void SetItem(JsonTree data)
    {
        var row = WorldController.GetMonsterCfg(data.GetInt("info.type"), data.GetInt("lv"));
        if (Show("monster", row is not null))
            Animate("monster", StringPool.Get($"{row!.GetString("res_path")}_stand_"));
        Child<Sprite>("monster").Flip = GetFlip(pos);
        ShowLevel();
        Child<Label>("name").Text = row is null ? "?" : Localization.Get(row.GetString("name_key"));
        var life = data.GetInt("info.hp");
        (Child<ProgressBar>("hp").Value, Child<Label>("hpText").Text) = (life / 100f, StringPool.Get($"{life}%"));
    }

    /// <summary>
    /// Returns the direction in which a monster looks. It depends on the cell, so that monsters don't turn round when
    /// they come into view again.
    /// </summary>
    internal static SpriteFlip GetFlip((int X, int Y) cell) =>
        (cell.X * 7 + cell.Y * 3) % 4 == 0 ? SpriteFlip.Horizontal : SpriteFlip.None;

    protected override void OnTap() => UIWorldMonster.Show(info);
}
