/*
 * Checks two widgets that turn a value into text, a number that counts to its goal and a ticket
 * display with its refill time. Each test builds the widget on bare labels, without a whole game.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Modes;

public sealed class CounterTests : UiTest
{
    [Theory]
    [InlineData(ProgressivePoint.Type.NORMAL, 100, 40, "70", "40")]
    [InlineData(ProgressivePoint.Type.CURRENCY, 1200, 1180, "1,190", "1,180")]
    [InlineData(ProgressivePoint.Type.CHANGE, 0, -20, "-10", "-20")]
    [InlineData(ProgressivePoint.Type.CHANGE, 0, 2, "+1", "+2")]
    public void A_number_counts_to_its_goal_in_its_time_and_stays_there(ProgressivePoint.Type type, int from, int to, string halfWay, string end)
    {
        var label = Make<Label>();
        var counter = label.Node.Add<ProgressivePoint>();
        counter.m_type = type;
        counter.InitPoint(from);
        counter.SetPoint(to);

        // Eight frames of 0.0625 seconds make half a second, where 100 to 40 must read 70. The 30
        // frames after that run well past the end, to show that the number does not overshoot.
        Frames(8, 0.0625f);
        Assert.Equal(halfWay, label.Text);
        Frames(30, 0.0625f);
        Assert.Equal(end, label.Text);
    }

    [Theory]
    [InlineData(2.5f, false, "2", "00:25:00")]
    [InlineData(2.5f, true, "2", "00:05:00")]
    [InlineData(5, true, "5", "-")]
    public void Tickets_show_whole_ones_and_the_time_to_the_next_or_the_last(float tickets, bool toNext, string amount, string time)
    {
        // A ticket takes 600 seconds and 5 is the maximum. With 2.5 tickets the next is 0.5 away,
        // or 5 minutes, and the last 2.5 away, or 25 minutes. A full charger has no time to show.
        var (amountLabel, timeLabel) = (Make<Label>(), Make<Label>());
        var refill = new Timebase.Charger();
        refill.Init(tickets, 5, 1 / 600.0, UCTime.Now.AddSeconds(0.9)); // so that the time still shows the whole second

        Make<Charger>(fill: widget => (widget.m_curValueLabel, widget.m_timeLabel, widget.m_divideNextValue) = (amountLabel, timeLabel, toNext)).SetCharget(refill);

        Assert.Equal((amount, time), (amountLabel.Text, timeLabel.Text));
    }
}
