using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// The army's animations.
public sealed partial class XArmyLine
{
    /// <summary>How many seconds before the end of a march the army begins to fight.</summary>
    private const int FightSeconds = 5;

    // The army's picture for each direction. An entry applies up to the angle UpTo, in degrees. Facing 0 shows the
    // army's back, 2 its right side and 4 its front.
    private static readonly (float UpTo, int Facing, bool IsMirrored)[] s_facings =
    [
        (20, 2, false), (70, 1, false), (110, 0, false), (160, 1, true), (200, 2, true), (250, 3, true),
        (290, 4, false), (350, 3, false), (float.MaxValue, 2, false),
    ];

    private Action? m_beginAttack;

    private bool IsGoingOut => marchInfo.GetInt("to") == (int)MarchTo.MARCH_TO_OUT;

    private (string Walk, int Frames, string? Attack, int AttackFrames) AnimationStrips => m_type switch
    {
        MARCH_TP_OCCUPY or MARCH_TP_HELP or MARCH_TP_GARRISON or MARCH_TP_MASS_JOIN or MARCH_TP_DEF or MARCH_TP_GUILD_BUILD
            or MARCH_TP_BUILD_PUBLISH => ("March1", 6, null, 0),
        MARCH_TP_TRANSPORT or MARCH_TP_COLLECT => ("March4", 8, null, 0),
        MARCH_TP_SCOUT => ("March5", 6, null, 0),
        MARCH_TP_LORD_BACK => ("March6", 8, null, 0),
        MARCH_TP_MASS_PUBLISH => ("March2", 6, "March2Atk", 13),
        MARCH_TP_MONSTER => ("March3", 6, "March3Atk", 12),
        _ => ("March1", 6, "March1Atk", 12),
    };

    private void UpdateArmyAnimation(float angle)
    {
        var sector = 0;
        while (angle > s_facings[sector].UpTo)
            sector++;
        var (_, facing, isMirrored) = s_facings[sector];
        var army = Child<UIArmyLineAnimation>("army");
        var strips = AnimationStrips;
        Child<Sprite>("army").Flip = isMirrored ? SpriteFlip.Horizontal : SpriteFlip.None;
        Child("troop")!.Transform.LocalPosition = Vector3.Zero;
        if (IsGoingOut && strips.Attack is not null && m_segment == m_route.Segments.Count - 1)
            army.PlaySpecial(
                m_route.EndTime, FightSeconds, strips.Walk, strips.Attack, strips.Frames, strips.AttackFrames,
                facing * strips.Frames, 0, m_beginAttack ??= BeginAttack);
        else
            army.PlayNormal(strips.Walk, strips.Frames, facing * strips.Frames);
        var emoji = marchInfo.GetString("emoji") is { Length: > 0 } id
            ? ConfigManager.GetConfig("expression")?.GetString(id)
            : null;
        if (Show("ContainerEmoji", !string.IsNullOrEmpty(emoji)))
            ShowSprite("emoji", emoji);
    }

    /// <summary>Called when the attack begins. Places hunters beside the monster, not on top of it.</summary>
    private void BeginAttack()
    {
        if (m_type != MARCH_TP_MONSTER)
            return;
        var isMirrored = Child<Sprite>("army").Flip == SpriteFlip.Horizontal;
        Child("troop")!.Transform.LocalPosition = new Vector3(isMirrored ? 80 : -80, -20, 0);
        UIMgr.instance.PlaySound("sound/attack_bubing_1", "Voice_Sound2");
    }
}
