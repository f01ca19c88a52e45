namespace Movra.Game;

/// <summary>A monster, and how much life it has left.</summary>
public sealed class XMapMonster : XMapItem
{
    protected override string Target => "monster";

    public override void SetItem(JsonTree data)
    {
        var row = WorldController.GetMonsterCfg(data.GetInt("info.type"), data.GetInt("lv"));
        if (Show("monster", row is not null))
            Animate("monster", StringPool.Of($"{row!.GetString("res_path")}_stand_"));
        Child<Sprite>("monster").Flip = Facing(pos);
        ShowLevel();
        Child<Label>("name").Text = row is null ? "?" : Localization.Get(row.GetString("name_key"));
        var life = data.GetInt("info.hp");
        (Child<ProgressBar>("hp").Value, Child<Label>("hpText").Text) = (life / 100f, StringPool.Of($"{life}%"));
    }

    /// <summary>
    /// Half of them look the other way; by their place, so that none turns when it comes into view again.
    /// </summary>
    internal static SpriteFlip Facing((int X, int Y) cell) =>
        (cell.X * 7 + cell.Y * 3) % 4 == 0 ? SpriteFlip.Horizontal : SpriteFlip.None;

    protected override void OnTap() => UIWorldMonster.Show(info);
}
