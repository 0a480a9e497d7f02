namespace Velmora.MiniGames;

/// <summary>
/// A stable sort that compares in exactly the order in which the web games' script engine does. Board generators shuffle
/// with a random comparer, so one comparison more or less would give other boards.
/// </summary>
public static class V8Sort
{
    const int CountsRunFrom = 16;
    const int TooLong = 64;

    /// <param name="list">Fewer than 64 elements.</param>
    /// <param name="comparer">Below 0 when its first argument belongs before its second.</param>
    public static void Sort<T>(IList<T> list, Func<T, T, double> comparer)
    {
        int n = list.Count;
        if (n < 2)
            return;
        if (n >= TooLong)
            throw new NotSupportedException("V8Sort: only short arrays (one run) are ported");
        int run = n >= CountsRunFrom ? CountAndMakeRun(list, 0, n, comparer) : 0;
        BinaryInsertionSort(list, 0, run, n, comparer);
    }

    /// <summary>The length of the run that starts at low. A strictly descending run is turned round.</summary>
    public static int CountAndMakeRun<T>(IList<T> list, int low, int high, Func<T, T, double> comparer)
    {
        if (low + 1 == high)
            return 1;
        bool descending = comparer(list[low + 1], list[low]) < 0;
        int end = low + 2;
        while (end < high && (comparer(list[end], list[end - 1]) < 0) == descending)
            end++;
        if (descending)
        {
            for (int i = low, j = end - 1; i < j; i++, j--)
                (list[i], list[j]) = (list[j], list[i]);
        }
        return end - low;
    }

    /// <summary>Sorts from low up to high, of which the part before start is sorted already.</summary>
    public static void BinaryInsertionSort<T>(IList<T> list, int low, int start, int high, Func<T, T, double> comparer)
    {
        for (int next = start == low ? low + 1 : start; next < high; next++)
        {
            var pivot = list[next];
            int left = low;
            int right = next;
            while (left < right)
            {
                int mid = left + ((right - left) >> 1);
                if (comparer(pivot, list[mid]) < 0)
                    right = mid;
                else
                    left = mid + 1;
            }
            for (int i = next; i > left; i--)
                list[i] = list[i - 1];
            list[left] = pivot;
        }
    }
}
