namespace Movra.Game;

/// <summary>An event in the calendar, with its periods and the conditions for entering it.</summary>
internal sealed record ActivityData(string id, JsonTree data)
{
    /// <summary>The number of days that the calendar shows.</summary>
    public const int MAX_TL_LENGTH = 14;

    public string Key => data.GetString("key");

    public List<JsonTree> Periods => data.GetSubJsonTreeList("activityTime");

    public JsonTree FirstPeriod => Periods.FirstOrDefault(JsonTree.Empty);

    public bool IsPermanent => data.GetInt("permanent") == 1;

    /// <summary>The time until which a player who has moved to another kingdom can't take part.</summary>
    public int LockedUntil => data.GetInt(EventEntrance.IsPeriodEvent(Key) ? "cross_k_locked" : "exp_time");

    public bool IsNewcomerLocked => TimeMgr.instance.GetTimeStamp() < LockedUntil;

    /// <summary>
    /// Returns which of the calendar's fourteen days a period covers: its first day, counted from 0, and the number of
    /// days. The number is 0 if the period lies outside the calendar.
    /// </summary>
    public static (int Offset, int Length) GetCalendarSpan(DateTime now, DateTime start, DateTime end)
    {
        var offset = Math.Max(0, (start.Date - now.Date).Days);
        var endDay = (int)Math.Ceiling((end - now.Date).TotalDays);
        return (offset, Math.Max(0, Math.Min(endDay, MAX_TL_LENGTH) - offset));
    }

    /// <summary>Returns the reason why the player can't enter the event, or null if he can.</summary>
    public string? CheckUnlock()
    {
        var player = GlobalManager.main_actor!;
        var (level, castleLevel) = (data.GetInt("unLockLevel"), data.GetInt("unLockBuildLv"));
        return IsNewcomerLocked ? Localization.Get("Maincity_498")
            : player.GetPropController().GetInt("lord.lv") < level ? Needs("word_lordGrade1", level)
            : player.GetZubCityController().castleLevel < castleLevel ? Needs("build_name_B1", castleLevel)
            : data.GetInt("open") switch { 0 => Localization.Get("word_locked"), 2 => Localization.Get(
                "Maincity_170"), _ => null };

        static string Needs(string requirementKey, int level) =>
            Localization.Format("Maincity_259", Localization.Get(requirementKey), level);
    }
}
