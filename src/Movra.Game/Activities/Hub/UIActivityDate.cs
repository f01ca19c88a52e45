namespace Movra.Game;

/// <summary>The event calendar: shows the events of the next two weeks as bars on a timeline.</summary>
public class UIActivityDate : EventScreen
{
    public const string Screen = "ActivityDateUI", ANCIENT_NOTICE = "ANCIENT_NOTICE";

    private const int ONE_DAY_WIDGTH = 100, ExpeditionPreviewSeconds = 2 * ZubActivityController.SecondsPerDay;

    private static readonly string[] s_openBeforeStart =
        ["ANCIENT", ANCIENT_NOTICE, "CROSS_WAR", "WORLD_BOSS", EventEntrance.Rebels, "BITEFIGHT",
            EventEntrance.Expedition];

    private List<ActivityData> m_entries = [];

    /// <summary>The number of seconds until the next change of a bar's text.</summary>
    private int m_secondsToChange;

    private ScrollView Timeline => xWidget<ScrollView>("DateG/panel");

    public static void Show(string arrowTarget = "") => Player.GetActivityController().ActivityCalendar(reply =>
    {
        reply["show_arrow"] = arrowTarget;
        UIMgr.instance.ShowUI(Screen, reply);
    });

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("calendar");
        UpdateUI(e.ps.GetSubJsonTree("data") ?? Store.GetSubJsonTree("activityCalendar.data"));
        Timeline.ResetPosition();
        if (xSubObject("BtnIconXlist").Find("btn_" + e.ps.GetString("show_arrow")) is not { } button)
            return;
        xWidget<ScrollView>("BtnIconG/panel").SetSceneObjectOnView(button, instant: true);
        ArrowManager.ShowArrowAtObj(button, ArrowDirection.LEFT, "", 0, null);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedPoints.SetEventListener("activityCalendar", this, _ => UpdateRedPoints());
        RedrawOn(UpdateRedPoints, "group");
        var (buttons, days) = (xWidget<ScrollView>("BtnIconG/panel"), xWidget<ScrollView>("DaysG/panel"));
        Timeline.Moved = () =>
        {
            SyncScroll(buttons, Timeline, Vector2.UnitY);
            SyncScroll(days, Timeline, Vector2.UnitX);
        };
        buttons.Moved = () => SyncScroll(Timeline, buttons, Vector2.UnitY);
        days.Moved = () => SyncScroll(Timeline, days, Vector2.UnitX);
    }

    private static void SyncScroll(ScrollView view, ScrollView leader, Vector2 axis)
    {
        if ((view.Panel.ClipOffset - leader.Panel.ClipOffset) * axis is var offset && offset.LengthSquared() > 0.01f)
            view.MoveContent(offset);
    }

    private static DateTime ToDate(int time) => TimeMgr.instance.UnixTimeStampToDateTime(time);

    private static JsonTree GetFeatureRow(ActivityData entry) => Table("f_funtion_unlock_h5", entry.Key);

    private static bool IsBattlefield(ActivityData entry) =>
        entry.Key == EventEntrance.Expedition && GlobalManager.SELF_IN_ANCIENT;

    /// <summary>
    /// Returns the name of an event's icon, or an empty string if this client doesn't know the event. The calendar
    /// leaves out unknown events.
    /// </summary>
    private static string GetIcon(ActivityData entry)
    {
        var icon = EventEntrance.ForKey(entry.Key).Icon is { Length: > 0 } eventIcon
            ? eventIcon : GetFeatureRow(entry).GetString("icon");
        if (XStyleMgr.instance.CheckSpriteName(icon))
            return icon;
        GlobalManager.LogException(new KeyNotFoundException("Unknow Activity Key: " + entry.Key));
        return "";
    }

    private static List<ActivityData> GetSortedEntries(JsonTree? calendar)
    {
        var entries = calendar.SubTrees().Select(static entry => new ActivityData(entry.Key, entry.Row))
            .Where(static entry =>
                (entry.IsPermanent || entry.Periods.Count > 0 || IsBattlefield(entry)) && GetIcon(entry).Length > 0)
            .OrderBy(static entry => entry.data.GetInt("sort")).ToList();
        if (Store.GetInt("ancient_trailer") == 1 && Player.GetWorldController().GetAncientStartTime() <= 0)
        {
            var open = Table("f_funtion_unlock_h5", ANCIENT_NOTICE).GetInt("open");
            entries.Insert(0, new ActivityData("100000", JsonTree.Create("key", ANCIENT_NOTICE, "open", open)));
        }
        return entries;
    }

    /// <summary>Returns the localization key of a period's state, and the seconds until the state changes.</summary>
    private static (string Key, int Seconds) GetPeriodState(JsonTree period)
    {
        var (now, start, end) = (period.GetInt("now"), period.GetInt("startTime"), period.GetInt("endTime"));
        if (period.GetInt("status") == 1)
            return end > now
                ? ("dekaron_tips5", end - now)
                : ("activity_alreadyEnd", period.GetInt("showEndTime") - now);
        return end < now ? ("activity_alreadyEnd", 0)
            : now < start - period.GetInt("preTime") ? ("holycity_44", 0)
            : ("word_StartSoon", start - now);
    }

    private void UpdateUI(JsonTree? calendar)
    {
        m_secondsToChange = int.MaxValue;
        m_entries = GetSortedEntries(calendar);
        List("BtnIconXlist").Fill(m_entries, ShowButton);
        List("ContontXlist").Fill(m_entries, ShowPeriods);
        List("DateXlist").Fill(Enumerable.Range(0, ActivityData.MAX_TL_LENGTH), static (head, day) =>
        {
            var date = ToDate(Now).AddDays(day);
            head.SetText("top", XDateEx.GetWeekSortDay(date));
            head.SetText("buttom", $"{date:M.d}");
            head.GetWidget<Sprite>("bg")
                .SetSpriteName(day == 0 ? "image_rilitianshu_anxia" : "image_rilitianshu_moren");
        });
        UpdateRedPoints();
        // Uses one timer for all bars, because many of them change at the same midnight.
        if (m_secondsToChange < int.MaxValue)
            RefreshAfter(m_secondsToChange, Reload);
    }

    private void ShowButton(SceneObject button, ActivityData entry)
    {
        var name = GetFeatureRow(entry).GetString("name");
        button.Name = "btn_" + entry.Key;
        button.GetWidget<Sprite>("Icon").SetSpriteName(GetIcon(entry));
        button.SetText("Label",
            Text(IsBattlefield(entry) ? "battlefield_expedition" : name.Length > 0 ? name : "word_" + entry.Key));
        button.SetListener(() => Enter(entry));
    }

    private void ShowPeriods(SceneObject row, ActivityData entry)
    {
        var lockReason = entry.CheckUnlock();
        var bars = row.Need("lines");
        if (entry.IsPermanent)
        {
            var text = lockReason ?? Text(entry.Key == EventEntrance.Dig ? "ALCHEMY_lott_event" : "dekaron_tips4");
            AddBar((0, ActivityData.MAX_TL_LENGTH), Text("word_Processing"), text, entry.data.GetInt("countDown"),
                lockReason is null);
            return;
        }
        foreach (var period in entry.Periods)
        {
            var (start, end) = (ToDate(period.GetInt("startTime")), ToDate(period.GetInt("showEndTime")));
            var showsState = lockReason is null || entry.IsNewcomerLocked
                && period.GetInt("startTime") >= entry.LockedUntil;
            var (state, seconds) = showsState ? GetPeriodState(period) : ("", 0);
            AddBar(
                ActivityData.GetCalendarSpan(ToDate(period.GetInt("now")), start, end),
                $"{start:M.d} - {end.AddSeconds(-1):M.d}", showsState ? Text(state) : lockReason!, seconds,
                showsState && period.GetInt("status") == 1);
        }

        void AddBar((int Offset, int Length) days, string title, string text, int seconds, bool isOpen)
        {
            if (days.Length < 1)
                return;
            var bar = xSubObject("timeLine").Clone(bars);
            bar.SetActive(true);
            var frame = bar.Need<Widget>();
            (frame.Left, frame.Width) = (days.Offset * ONE_DAY_WIDGTH, days.Length * ONE_DAY_WIDGTH);
            bar.GetWidget<Sprite>("ContentLine")
                .SetSpriteName(isOpen ? "bg_huodongzhongxin_lvdi" : "bg_huodongzhongxin_huangdi");
            bar.SetText("TitleLabel", title);
            bar.SetText("ContontLabel", text);
            // Allows several lines of text if there is no clock below them.
            var label = bar.GetWidget<Label>("ContontLabel");
            if (seconds <= 0)
                (label.SingleLine, label.Height) = (false, 56);
            bar.StartCountdown("xcountdown", seconds);
            if (seconds > 0)
                m_secondsToChange = Math.Min(m_secondsToChange, seconds);
            bar.SetListener(() => Enter(entry));
        }
    }

    private void Reload() =>
        Player.GetActivityController().ActivityCalendar(WhileOpen(reply => UpdateUI(reply.GetSubJsonTree("data"))));

    private void UpdateRedPoints()
    {
        foreach (var (i, entry) in m_entries.Index())
        {
            List("BtnIconXlist")[i].Object.SetGuidePoint(
                entry.CheckUnlock() is null
                    && (Player.GetActivityController().IsNew(entry.data)
                        || RedPoints.IsNeedHandle("activityCalendar." + entry.Key)));
        }
    }

    private void Enter(ActivityData entry)
    {
        var key = entry.Key;
        var start = entry.FirstPeriod.GetInt("startTime");
        if (entry.data.GetInt("redTip") == 1)
        {
            Player.GetActivityController().UpdateCalendarRedTips(entry.id, start, WhileOpen(_ =>
            {
                entry.data["redTip"] = 0;
                UpdateRedPoints();
            }));
        }
        var showsLockMessage = entry.IsNewcomerLocked
            && (key == EventEntrance.Expedition || EventEntrance.IsPeriodEvent(key));
        if (!showsLockMessage && entry.CheckUnlock() is { } lockReason)
        {
            ShowMessage(lockReason);
        }
        else if (!entry.IsPermanent && entry.FirstPeriod.GetInt("status") == 0 && !s_openBeforeStart.Contains(key))
        {
            ShowMessage("activity_notStart");
            if (List("ContontXlist")[m_entries.IndexOf(entry)].Object.FindDeep("ContentLine") is { } line)
                Timeline.Show(line);
        }
        else if (showsLockMessage)
        {
            UIMgr.instance.ShowCrossKLockedMessageBox("notice_immigrate_attend", entry.LockedUntil);
        }
        else if (key == EventEntrance.Expedition)
        {
            UIExpedition.Show(start - Now is <= 0 or > ExpeditionPreviewSeconds, start);
        }
        else if (key == EventEntrance.Rebels && Store.GetString("group.gid").Length == 0)
        {
            ShowMessage(Text("unlock_condition", Text("Maincity_202")));
        }
        else if (key == "PUZZLE")
        {
            UIPuzzle.Show(entry.data);
            CloseUI();
        }
        else
        {
            EventEntrance.ForKey(key).Open?.Invoke();
        }
    }
}
