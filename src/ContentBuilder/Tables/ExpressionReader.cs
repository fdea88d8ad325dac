/*
 * Compiles a formula into a delegate that can be evaluated again and again with different scopes.
 * The constructor splits the text into tokens, and Read then parses them by recursive descent:
 * Choice, Or, And, Not, Comparison, Sum, Product, Power, Member and Primary each call the next,
 * which binds tighter. They share the position m_at, which only moves forward. Reading evaluates
 * nothing; it nests lambdas, so bad syntax is found while reading, but names and functions are
 * looked up only during evaluation. ReadText uses Read for each bracketed part of a text.
 */
using System.Globalization;
using System.Text;

namespace OVMod.ContentBuilder.Tables;

/// <summary>
/// Reads formulas such as "round(120 * 1.5 ^ (u.grade - 1))", and texts with formulas in braces. Formulas consist of
/// numbers, 'texts', names, a.b, function calls, + - * / % ^, comparisons, and, or, not, and "a ? b : c".
/// </summary>
public sealed class ExpressionReader
{
    /// <summary>
    /// The first match wins, so a longer sign must stand before any sign that it begins with:
    /// "&lt;=" before "&lt;", ".." before ".".
    /// </summary>
    private static readonly string[] s_signs = ["==", "!=", "<=", ">=", "..", "+", "-", "*", "/", "%", "^", "(", ")", ",", "?", ":", "<", ">", ".", "="];

    /// <summary>
    /// IsText marks quoted tokens, so that 'and' or '(' in quotes is never taken for an operator.
    /// </summary>
    private readonly List<(string Text, bool IsText)> m_tokens = [];
    private int m_at;

    private ExpressionReader(string text)
    {
        for (var i = 0; i < text.Length;)
        {
            var c = text[i];
            var start = i;
            // Only the plain space separates tokens; a tab or a line break ends in the exception
            // for unknown signs.
            if (c == ' ')
            {
                i++;
                continue;
            }
            if (c == '\'')
            {
                // IndexOf gives -1 if there is no second quote, which makes i 0. There is no
                // escape sign, so a text cannot contain a quote. The token is stored without its
                // quotes.
                i = text.IndexOf('\'', i + 1) + 1;
                if (i == 0)
                    throw new FormatException($"A quote is not closed in: {text}");
                m_tokens.Add((text[(start + 1)..(i - 1)], true));
                continue;
            }
            if (char.IsDigit(c))
            {
                // A point belongs to the number only if a digit follows: "1.5" is one token, but
                // "1..5" becomes "1", ".." and "5".
                while (i < text.Length && (char.IsDigit(text[i]) || (text[i] == '.' && i + 1 < text.Length && char.IsDigit(text[i + 1]))))
                    i++;
            }
            else if (char.IsLetter(c) || c == '_')
            {
                while (i < text.Length && (char.IsLetterOrDigit(text[i]) || text[i] == '_'))
                    i++;
            }
            else
            {
                i += s_signs.FirstOrDefault(sign => string.CompareOrdinal(text, start, sign, 0, sign.Length) == 0)?.Length
                    ?? throw new FormatException($"\"{c}\" means nothing in: {text}");
            }
            m_tokens.Add((text[start..i], false));
        }
    }

    public static Expression Read(string text)
    {
        var reader = new ExpressionReader(text);
        var expression = reader.Choice();
        // Tokens that are left over mean that the formula went on after a complete expression, as
        // in "1 2".
        return reader.m_at == reader.m_tokens.Count
            ? expression
            : throw new FormatException($"\"{reader.m_tokens[reader.m_at].Text}\" is not expected in: {text}");
    }

    /// <summary>Reads a text in which {formulas} are replaced by their values. Other brackets can be used too.</summary>
    public static Expression ReadText(string text, string brackets = "{}")
    {
        var parts = new List<Expression>();
        for (var at = 0; at < text.Length;)
        {
            var open = text.IndexOf(brackets[0], at);
            var end = open < 0 ? text.Length : open;
            if (end > at)
            {
                var plain = text[at..end];
                parts.Add(_ => plain);
            }
            if (open < 0)
                break;
            // The first closing bracket ends the formula, even inside quotes, so a formula must
            // not contain the closing bracket that is in use here.
            var close = text.IndexOf(brackets[1], open);
            if (close < 0)
                throw new FormatException($"A bracket is not closed in: {text}");
            parts.Add(Read(text[(open + 1)..close]));
            at = close + 1;
        }
        // The result is a text even if the whole text is one formula. An empty text has no parts
        // and gives an empty result.
        return parts is [var only] ? scope => Values.Text(only(scope)) : scope =>
        {
            var result = new StringBuilder();
            foreach (var part in parts)
                result.Append(Values.Text(part(scope)));
            return result.ToString();
        };
    }

    private bool Take(string token)
    {
        if (m_at >= m_tokens.Count || m_tokens[m_at].IsText || m_tokens[m_at].Text != token)
            return false;
        m_at++;
        return true;
    }

    private void Need(string token)
    {
        if (!Take(token))
            throw new FormatException($"\"{token}\" is missing in a formula");
    }

    /// <summary>
    /// Both branches call Choice again, so "a ? b : c ? d : e" needs no parentheses. Only the
    /// chosen branch is evaluated.
    /// </summary>
    private Expression Choice()
    {
        var test = Or();
        if (!Take("?"))
            return test;
        var yes = Choice();
        Need(":");
        var no = Choice();
        return scope => Values.IsTrue(test(scope)) ? yes(scope) : no(scope);
    }

    private Expression Or()
    {
        var left = And();
        while (Take("or"))
        {
            // A lambda captures the variable and not its value. Without the copy in a, the new
            // left would call itself without end.
            var (a, b) = (left, And());
            // The right side is evaluated only if the left one is false.
            left = scope => Values.From(Values.IsTrue(a(scope)) || Values.IsTrue(b(scope)));
        }
        return left;
    }

    private Expression And()
    {
        var left = Not();
        while (Take("and"))
        {
            var (a, b) = (left, Not());
            left = scope => Values.From(Values.IsTrue(a(scope)) && Values.IsTrue(b(scope)));
        }
        return left;
    }

    /// <summary>
    /// Binds looser than a comparison, so "not a == b" negates the whole comparison.
    /// </summary>
    private Expression Not()
    {
        if (!Take("not"))
            return Comparison();
        var value = Not();
        return scope => Values.From(!Values.IsTrue(value(scope)));
    }

    /// <summary>
    /// Takes one comparison at most, so "1 &lt; x &lt; 5" is refused and has to be written with
    /// "and". Equality works on values as they are, while the other signs turn both sides into
    /// numbers. The result is 1 or 0.
    /// </summary>
    private Expression Comparison()
    {
        var a = Sum();
        if (Take("=="))
            return Both(a, Sum(), (x, y) => Values.From(Values.AreEqual(x, y)));
        if (Take("!="))
            return Both(a, Sum(), (x, y) => Values.From(!Values.AreEqual(x, y)));
        if (Take("<="))
            return Numbers(a, Sum(), (x, y) => x <= y ? 1 : 0);
        if (Take(">="))
            return Numbers(a, Sum(), (x, y) => x >= y ? 1 : 0);
        if (Take("<"))
            return Numbers(a, Sum(), (x, y) => x < y ? 1 : 0);
        return Take(">") ? Numbers(a, Sum(), (x, y) => x > y ? 1 : 0) : a;
    }

    private Expression Sum()
    {
        var left = Product();
        while (true)
        {
            // Adds only if both sides are numbers and otherwise joins them as texts. As it works
            // from left to right, "1 + 2 + 'a'" adds first and then joins, but "'a' + 1 + 2" joins
            // twice.
            if (Take("+"))
                left = Both(left, Product(), (x, y) => x is double a && y is double b ? a + b : Values.Text(x) + Values.Text(y));
            else if (Take("-"))
                left = Numbers(left, Product(), (x, y) => x - y);
            else
                return left;
        }
    }

    /// <summary>
    /// The loop groups from the left: 8 / 4 / 2 is 1. These are operations on doubles, so dividing
    /// by zero gives infinity or NaN and no exception.
    /// </summary>
    private Expression Product()
    {
        var left = Power();
        while (true)
        {
            if (Take("*"))
                left = Numbers(left, Power(), (x, y) => x * y);
            else if (Take("/"))
                left = Numbers(left, Power(), (x, y) => x / y);
            else if (Take("%"))
                left = Numbers(left, Power(), (x, y) => x % y);
            else
                return left;
        }
    }

    /// <summary>
    /// The sign applies to the whole power, so -2 ^ 2 is -4. The exponent is read by Power again,
    /// which groups from the right, 2 ^ 3 ^ 2 = 2 ^ 9 = 512, and allows a negative exponent.
    /// </summary>
    private Expression Power()
    {
        if (Take("-"))
        {
            var negated = Power();
            return scope => -Values.Number(negated(scope));
        }
        var value = Member();
        return Take("^") ? Numbers(value, Power(), Math.Pow) : value;
    }

    private Expression Member()
    {
        var value = Primary();
        while (Take("."))
        {
            // The copy in "of" keeps the lambda from calling itself, as in Or. Whether the left
            // side is a list line is known only during evaluation.
            var (of, name) = (value, m_tokens[m_at++].Text);
            value = scope => of(scope) is Line line ? line[name] : throw new FormatException($"There is no list line to take .{name} from");
        }
        return value;
    }

    private Expression Primary()
    {
        if (Take("("))
        {
            var inner = Choice();
            Need(")");
            return inner;
        }
        if (m_at >= m_tokens.Count)
            throw new FormatException("A formula ends too early");
        var (token, isText) = m_tokens[m_at++];
        if (isText)
            return _ => token;
        if (char.IsDigit(token[0]))
        {
            // Boxed once here, so that evaluating the constant allocates nothing.
            object number = double.Parse(token, CultureInfo.InvariantCulture);
            return _ => number;
        }
        if (!char.IsLetter(token[0]) && token[0] != '_')
            throw new FormatException($"\"{token}\" is not expected in a formula");
        if (!Take("("))
            return scope => scope.Get(token);
        var arguments = new List<Expression>();
        // Accepts an empty list of arguments and also a comma before the closing parenthesis.
        while (!Take(")"))
        {
            arguments.Add(Choice());
            if (!Take(","))
            {
                Need(")");
                break;
            }
        }
        // All arguments are evaluated before the call, so a function cannot leave one out as "? :"
        // does.
        return scope => scope.Call(token, [.. arguments.Select(argument => argument(scope))]);
    }

    private static Expression Both(Expression a, Expression b, Func<object, object, object> operation) =>
        scope => operation(a(scope), b(scope));

    private static Expression Numbers(Expression a, Expression b, Func<double, double, double> operation) =>
        scope => operation(Values.Number(a(scope)), Values.Number(b(scope)));
}
